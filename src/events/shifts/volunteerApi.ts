import {apiClient} from '../../core/api/apiClient';
import type {IdempotencyKey} from '../../core/api/IdempotencyKey';

export interface VolunteerSignUpBody {
  skills: string[];
  availability: string[];
  consent: true;
}

const record =
  (whose: 'me' | 'lead', what: 'check-in' | 'check-out') => (assignmentId: string, key: IdempotencyKey) =>
    apiClient.callOnce(
      key,
      'POST',
      `/volunteers/${whose}/assignments/${encodeURIComponent(assignmentId)}/${what}`,
      {},
    );

/** Volunteering, for oneself and for the team that one leads. */
export const volunteerApi = {
  me: () => apiClient.call('GET', '/volunteers/me'),
  signUp: (body: VolunteerSignUpBody) => apiClient.change('POST', '/volunteers/me', body),
  checkIn: record('me', 'check-in'),
  checkOut: record('me', 'check-out'),
  lead: () => apiClient.call('GET', '/volunteers/lead'),
  leadCheckIn: record('lead', 'check-in'),
  leadCheckOut: record('lead', 'check-out'),
};
