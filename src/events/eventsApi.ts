import {rejectEmpty} from '../core/api/answers';
import {apiClient} from '../core/api/apiClient';

const PASS_TIMEOUT_MS = 8000;

const eventPath = (eventId: string) => `/events/me/${encodeURIComponent(eventId)}`;

/** The member's events, her replies and her passes. */
export const eventsApi = {
  mine: () => apiClient.call('GET', '/events/me'),
  /** The server decides between a place and the waiting list. */
  rsvp: (eventId: string) => apiClient.change('POST', `${eventPath(eventId)}/rsvp`, {source: 'APP'}),
  cancelReply: (eventId: string) => apiClient.change('DELETE', `${eventPath(eventId)}/rsvp`),
  pass: (eventId: string) =>
    apiClient
      .call('GET', `${eventPath(eventId)}/pass`, undefined, {timeoutMs: PASS_TIMEOUT_MS})
      .then(rejectEmpty),
};
