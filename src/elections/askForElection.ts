import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {askRecently, forgetRecent} from '../core/asking/askRecently';

/** What the server tells of one election, for its page and its ballot alike; null when it knows none. */
export const askForElection = (id: string) =>
  askRecently(`election.${id}`, async () => {
    try {
      return await apiClient.getElectionDetail(id);
    } catch (error) {
      // "There is none" is an answer, and trying again won't change it.
      if (error instanceof ApiError && error.status === 404) return null;
      throw error;
    }
  });

/** It may stand elsewhere by now. Nor may the list lag behind, once she goes back to it. */
export function forgetElection(id: string) {
  forgetRecent(`election.${id}`);
  forgetRecent('elections');
}
