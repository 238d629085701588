import {apiClient} from '../core/api/apiClient';
import {askRecently} from '../core/asking/askRecently';
import type {Election} from './records';
import {FINAL_STATUSES} from './statuses';

/** An election's results as the server tells them. Home and the election's page share one answer, which each reads. */
export const askForResults = ({id, status}: Election): Promise<unknown> =>
  askRecently(
    `results.${id}.${status}`,
    () => apiClient.getElectionResults(id),
    // Certified results stay as they are.
    FINAL_STATUSES.includes(status ?? '') ? Number.POSITIVE_INFINITY : undefined,
  );
