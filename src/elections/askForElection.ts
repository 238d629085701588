import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {readElection} from './records';

/**
 * Returns the server's answer about one election, or null if there is no such election. Pages that ask shortly after
 * each other share one request, unless `forgetElection` was called in between.
 */
export const askForElection = (id: string) =>
  dedupeRequest(`election.${id}`, async () => {
    try {
      const answer = await apiClient.getElectionDetail(id);
      // Voting may open a moment later. Only the answer about an open election is used again.
      if (readElection(answer)?.status !== 'VOTING_OPEN') forgetRecentAnswers(`election.${id}`);
      return answer;
    } catch (error) {
      // A 404 is an answer: a retry won't change it.
      if (error instanceof ApiError && error.status === 404) return null;
      throw error;
    }
  });

/** Makes the app request this election and the list of elections anew, even if it did so a moment ago. */
export function forgetElection(id: string) {
  forgetRecentAnswers(`election.${id}`);
  forgetRecentAnswers('elections');
}
