import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';

/** Returns the server's answer about one election, which its page and its ballot share; null if there is none. */
export const askForElection = (id: string) =>
  dedupeRequest(`election.${id}`, async () => {
    try {
      return await apiClient.getElectionDetail(id);
    } catch (error) {
      // A 404 is an answer: a retry won't change it.
      if (error instanceof ApiError && error.status === 404) return null;
      throw error;
    }
  });

/** Makes the next request for this election, and for the list, go to the server: a recent answer isn't used again. */
export function forgetElection(id: string) {
  forgetRecentAnswers(`election.${id}`);
  forgetRecentAnswers('elections');
}
