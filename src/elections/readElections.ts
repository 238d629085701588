import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {asList, asNumber, asRecord} from '../core/readers';
import {dedupeRequest, forgetRecentAnswers, SAME_MOMENT_MS} from '../core/requests/dedupeRequest';
import {cachedAnswer} from '../core/storage/cachedAnswers';
import {type Election, readElection} from './records';

const PAGE_SIZE = 50;

export const readElections = (answers: unknown) =>
  asList(answers, 'elections').flatMap(answer => readElection(answer) ?? []);

/**
 * Loads all elections of the member, page by page. If a page fails, `isPart` is true and cached elections take its
 * place; `since` says when those were loaded.
 */
export async function askForElections() {
  const elections = new Map<string, Election>();
  let since: number | null = null;
  for (let page = 1; ; page += 1) {
    const sizeBefore = elections.size;
    const request = apiClient.getElections({limit: PAGE_SIZE, ...(page > 1 && {page})});
    let isPart = false;
    // Without the cached elections, the member's receipts for the elections of a failed page would be missing.
    const fallBackToCache = async (failure: unknown) => {
      isPart = !isFinalRefusal(failure);
      const cached = isPart ? await cachedAnswer('elections') : null;
      since = asNumber(asRecord(cached?.answer).since) ?? cached?.at ?? null;
      return cached?.answer;
    };
    const listed = readElections(await (page > 1 ? request.catch(fallBackToCache) : request));
    for (const election of listed) if (!elections.has(election.id)) elections.set(election.id, election);
    // A server without paging sends the same elections again.
    if (isPart || listed.length < PAGE_SIZE || elections.size === sizeBefore) {
      return {elections: [...elections.values()], isPart, since};
    }
  }
}

/** Returns all elections. Callers at about the same time share one request. */
export const loadSharedElections = () =>
  dedupeRequest('elections', async () => {
    const answer = await askForElections();
    // Members are told when voting opens, and look at once. So "no vote open" isn't used again, except by callers at the
    // same moment.
    if (answer.elections.every(({status}) => status !== 'VOTING_OPEN')) {
      setTimeout(forgetRecentAnswers, SAME_MOMENT_MS, 'elections');
    }
    return answer;
  });
