import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';
import {asList, asNumber, asRecord, asText, isRecord} from '../../core/readers';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';

const STATUS_TIMEOUT_MS = 8000;

/** A conference at whose door this officer may let delegates in. */
export interface DoorEvent {
  id: string;
  title: string;
  startsAt: string;
  accreditationOpen: boolean;
  accredited: number;
  delegates: number;
}

/** What all phones together have counted at one door. */
export interface DoorStatus {
  accredited: number;
  delegates: number;
  isClosed: boolean;
  /** How many passes were used by two people. */
  conflicts: number;
}

/** The answer to one scan, from the server or from the phone itself. */
export interface AccreditAnswer {
  outcome: string;
  /** What the officer reads. */
  message: string;
  delegate: {name: string; label: string} | null;
}

export const doorPath = (orgId: string, eventId: string) =>
  `/events/org/${encodeURIComponent(orgId)}/${encodeURIComponent(eventId)}`;

const readDoorEvents = (answer: unknown): DoorEvent[] =>
  asList(answer)
    .map(asRecord)
    .map(event => ({
      id: asText(event.id),
      title: asText(event.title),
      startsAt: asText(event.startsAt),
      accreditationOpen: event.accreditationOpen === true,
      accredited: asNumber(event.accredited) ?? 0,
      delegates: asNumber(event.delegates) ?? 0,
    }));

/** Loads the officer's conferences, again at each return to the page. Cached, so that she can scan without signal. */
export function useDoorEvents() {
  const conferences = useCachedRemote(
    'doors',
    () => apiClient.call('GET', '/events/me/accredit'),
    readDoorEvents,
  );
  const {reload} = conferences;
  useRefreshOnFocus(reload);
  return conferences;
}

export async function loadDoorStatus(orgId: string, eventId: string): Promise<DoorStatus> {
  const path = `${doorPath(orgId, eventId)}/accreditation`;
  const status = asRecord(
    rejectEmpty(await apiClient.call('GET', path, undefined, {timeoutMs: STATUS_TIMEOUT_MS})),
  );
  return {
    accredited: asNumber(status.accredited) ?? 0,
    delegates: asNumber(status.delegates) ?? 0,
    isClosed: asRecord(status.event).accreditationOpen === false,
    conflicts: asNumber(status.conflicts) ?? 0,
  };
}

export function readAccreditAnswer(answer: unknown): AccreditAnswer {
  const {outcome, message, delegate} = asRecord(answer);
  return {
    outcome: asText(outcome),
    message: asText(message),
    delegate: isRecord(delegate) ? {name: asText(delegate.name), label: asText(delegate.label)} : null,
  };
}
