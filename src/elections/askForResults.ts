import {apiClient} from '../core/api/apiClient';
import {askRecently, forgetRecent} from '../core/asking/askRecently';
import {asList} from '../core/readers';
import type {Election} from './records';
import {FINAL_STATUSES} from './statuses';

const HOUR = 3_600_000;

/** An election's results as the server tells them. Home and the election's page share one answer, which each reads. */
export function askForResults({id, status}: Election): Promise<unknown> {
  const name = `results.${id}.${status}`;
  const ask = async () => {
    const answer = await apiClient.getElectionResults(id);
    // They may still come.
    if (asList(answer, 'positions').length === 0) forgetRecent(name);
    return answer;
  };
  // Certified results stay as they are, unless the votes are counted anew.
  return askRecently(name, ask, FINAL_STATUSES.includes(status ?? '') ? HOUR : undefined);
}
