import {apiClient} from '../core/api/apiClient';
import {asList} from '../core/readers';
import {type Election, readElection} from './records';

const PAGE = 50;

export const readElections = (answers: unknown) =>
  asList(answers, 'elections').flatMap(answer => readElection(answer) ?? []);

/** Every election of the member, also where her organisation holds more than one answer takes. */
export async function askForElections(): Promise<Election[]> {
  const elections = new Map<string, Election>();
  for (let page = 1; ; page += 1) {
    const known = elections.size;
    const answer = await apiClient.getElections({limit: PAGE, ...(page > 1 && {page})});
    const listed = readElections(answer);
    for (const election of listed) elections.set(election.id, election);
    // A server that knows no pages tells the same ones again.
    if (listed.length < PAGE || elections.size === known) return [...elections.values()];
  }
}
