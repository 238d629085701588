import {apiClient} from '../core/api/apiClient';
import {asList} from '../core/readers';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import type {Election} from './records';
import {FINAL_STATUSES} from './statuses';

const HOUR = 3_600_000;

/** Returns the server's answer with an election's results. Home and the election's page share it. */
export function askForResults({id, status}: Election): Promise<unknown> {
  const name = `results.${id}.${status}`;
  const ask = async () => {
    const answer = await apiClient.getElectionResults(id);
    // An empty answer must not be used again: the results may be out a moment later.
    if (asList(answer, 'positions').length === 0) forgetRecentAnswers(name);
    return answer;
  };
  // Certified results change only if the votes are counted anew, so asking once an hour is enough.
  return dedupeRequest(name, ask, FINAL_STATUSES.includes(status ?? '') ? HOUR : undefined);
}
