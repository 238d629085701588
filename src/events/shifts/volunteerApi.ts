import {apiClient} from '../../core/api/apiClient';
import type {IdempotencyKey} from '../../core/api/IdempotencyKey';

export interface VolunteerSignUpBody {
  skills: string[];
  availability: string[];
  consent: true;
}

const attendanceRequest =
  (role: 'me' | 'lead', action: 'check-in' | 'check-out') => (assignmentId: string, key: IdempotencyKey) =>
    apiClient.callOnce(
      key,
      'POST',
      `/volunteers/${role}/assignments/${encodeURIComponent(assignmentId)}/${action}`,
      {},
    );

/** A member's own volunteering, and the teams that she leads. */
export const volunteerApi = {
  me: () => apiClient.call('GET', '/volunteers/me'),
  signUp: (body: VolunteerSignUpBody) => apiClient.change('POST', '/volunteers/me', body),
  checkIn: attendanceRequest('me', 'check-in'),
  checkOut: attendanceRequest('me', 'check-out'),
  myTeams: () => apiClient.call('GET', '/volunteers/lead'),
  leadCheckIn: attendanceRequest('lead', 'check-in'),
  leadCheckOut: attendanceRequest('lead', 'check-out'),
};
