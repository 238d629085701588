import type {PushMessage} from '../../platform/Push';
import {sessionNumber} from '../session/session';

/** The data of a push message, as flat texts. Each feature reads the fields that it needs. */
export type PushData = Record<string, string> & {notificationId: string; kind: string; screen: string};
type PushListener = (data: PushData) => void;

const LISTENERS_MAY_FOLLOW_MS = 3000;

const openListeners = new Set<PushListener>();
const receivedListeners = new Set<PushListener>();
let lastOpened: string | null = null;
/**
 * A notification that was opened before there was a listener. It goes to the first listener that is added, and to all
 * that follow within three seconds.
 */
let heldOpen: {data: PushData; session: number; until: number; given: Set<PushListener>} | null = null;
let heldReceived: {data: PushData; session: number} | null = null;

/** A held message is only for the member who was signed in when it came. */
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
      // An error in one listener must not keep the message from the others.
    }
  }
}

/** Call this when the member has tapped a notification. The system may report the one that started the app twice. */
export function handleOpenedNotification(message: PushMessage | null) {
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

/** Calls the listener for every notification that the member opens. */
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

/** Call this for a push message that comes while the app is in the foreground. */
export function handleForegroundMessage(message: PushMessage) {
  const data = toPushData(message);
  if (receivedListeners.size) return giveToAll(receivedListeners, data);
  if (heldReceived && !isStillHers(heldReceived)) heldReceived = null;
  heldReceived ??= {data, session: sessionNumber()};
}

/** Calls the listener for every push message that comes while the app is in the foreground. */
export function onPushReceived(listener: PushListener): () => void {
  receivedListeners.add(listener);
  const held = heldReceived;
  heldReceived = null;
  if (held) setTimeout(() => isStillHers(held) && giveToAll(new Set([listener]), held.data));
  return () => {
    receivedListeners.delete(listener);
  };
}
