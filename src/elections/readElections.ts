import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {askRecently} from '../core/asking/askRecently';
import {asList, asNumber, asRecord} from '../core/readers';
import {keptAnswer} from '../core/storage/keptAnswers';
import {type Election, readElection} from './records';

const PAGE = 50;

export const readElections = (answers: unknown) =>
  asList(answers, 'elections').flatMap(answer => readElection(answer) ?? []);

/**
 * Every election of the member, also where her organisation holds more than one answer takes. `isPart` says that a page
 * was lost: the list is to be asked for again. `since` tells how old those are that the phone had kept.
 */
export async function askForElections() {
  const elections = new Map<string, Election>();
  let since: number | null = null;
  for (let page = 1; ; page += 1) {
    const known = elections.size;
    const asked = apiClient.getElections({limit: PAGE, ...(page > 1 && {page})});
    let isPart = false;
    // Those of a lost page stand as the phone has kept them: without them her receipts would be missing.
    const orKept = async (failure: unknown) => {
      isPart = !isFinalRefusal(failure);
      const kept = isPart ? await keptAnswer('elections') : null;
      since = asNumber(asRecord(kept?.answer).since) ?? kept?.at ?? null;
      return kept?.answer;
    };
    const listed = readElections(await (page > 1 ? asked.catch(orKept) : asked));
    for (const election of listed) if (!elections.has(election.id)) elections.set(election.id, election);
    // A server that knows no pages tells the same ones again.
    if (isPart || listed.length < PAGE || elections.size === known) {
      return {elections: [...elections.values()], isPart, since};
    }
  }
}

/** One answer for all who ask about the same time. */
export const shareElections = () => askRecently('elections', askForElections);
