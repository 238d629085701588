import type {PushMessage} from '../../platform/Push';
import {sessionNumber} from '../session/session';

/** What a push message says, as flat texts. The screens that are meant read their own fields. */
export type PushData = Record<string, string> & {notificationId: string; kind: string; screen: string};
type PushListener = (data: PushData) => void;

const LISTENERS_MAY_FOLLOW_MS = 3000;

const openListeners = new Set<PushListener>();
const receivedListeners = new Set<PushListener>();
let lastOpened: string | null = null;
/** Opened before any screen listened; the first to listen sets the time in which others may follow. */
let heldOpen: {data: PushData; session: number; until: number; given: Set<PushListener>} | null = null;
let heldReceived: {data: PushData; session: number} | null = null;

/** What is held was for the member who was signed in then, and for nobody after her. */
const isStillHers = (held: {session: number}) => held.session === sessionNumber();

export function toPushData({data, notification}: PushMessage): PushData {
  const fields: PushData = {notificationId: '', kind: '', screen: ''};
  for (const [name, value] of Object.entries(data ?? {})) {
    if (value != null) fields[name] = typeof value === 'string' ? value : JSON.stringify(value);
  }
  for (const name of ['title', 'body'] as const) {
    const shown = notification?.[name];
    if (fields[name] === undefined && shown) fields[name] = shown;
  }
  return fields;
}

function giveToAll(listeners: Set<PushListener>, data: PushData) {
  for (const listener of [...listeners]) {
    try {
      listener(data);
    } catch {
      // The other listeners still get it.
    }
  }
}

/** The member tapped a notification. The system may tell of the one that started the app twice. */
export function opened(message: PushMessage | null) {
  if (!message) return;
  const identity = message.messageId || JSON.stringify(message.data ?? {});
  if (identity === lastOpened) return;
  lastOpened = identity;
  const data = toPushData(message);
  if (openListeners.size) {
    heldOpen = null;
    giveToAll(openListeners, data);
  } else {
    if (heldOpen && !isStillHers(heldOpen)) heldOpen = null;
    heldOpen ??= {data, session: sessionNumber(), until: 0, given: new Set()};
  }
}

/** Hears of every notification that the member opens. */
export function onPushOpen(listener: PushListener): () => void {
  openListeners.add(listener);
  const held = heldOpen;
  if (held && isStillHers(held)) {
    held.until ||= Date.now() + LISTENERS_MAY_FOLLOW_MS;
    if (Date.now() > held.until) heldOpen = null;
    else if (!held.given.has(listener)) {
      held.given.add(listener);
      setTimeout(() => {
        if (openListeners.has(listener) && isStillHers(held)) giveToAll(new Set([listener]), held.data);
      });
    }
  }
  return () => {
    openListeners.delete(listener);
  };
}

/** A message came while the app is in front. */
export function receivedInFront(message: PushMessage) {
  const data = toPushData(message);
  if (receivedListeners.size) return giveToAll(receivedListeners, data);
  if (heldReceived && !isStillHers(heldReceived)) heldReceived = null;
  heldReceived ??= {data, session: sessionNumber()};
}

/** Hears of every message that comes while the app is in front. */
export function onPushReceived(listener: PushListener): () => void {
  receivedListeners.add(listener);
  const held = heldReceived;
  heldReceived = null;
  if (held) setTimeout(() => isStillHers(held) && giveToAll(new Set([listener]), held.data));
  return () => {
    receivedListeners.delete(listener);
  };
}
