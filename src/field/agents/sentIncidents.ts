// biome-ignore-all lint/plugin/heldInMemory: the queue outlives a sign-out, and each write checks that the same member is still signed in.
import {useEffect, useState} from 'react';
import {listMyJobs, onChange, type QueueJob} from '../../core/queue/jobQueue';
import {asList, asText, isRecord} from '../../core/readers';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer} from '../../core/storage/cachedAnswers';
import {answerOf, JOB} from './jobs';

/** An incident that the server has received. The queue deletes its job after a day, but the agent still needs it. */
export interface RememberedIncident {
  id: string;
  electionId: string;
  title: string;
  at: string;
}

const KEPT = 'agent.incidents';
const MOST_REMEMBERED = 200;

/** Returns the signed-in agent's sent incidents, newest first. */
export async function myIncidents(): Promise<RememberedIncident[]> {
  const kept = await cachedAnswer(KEPT);
  return asList(kept?.answer)
    .filter(isRecord)
    .map(({id, electionId, title, at}) => ({
      id: asText(id),
      electionId: asText(electionId),
      title: asText(title),
      at: asText(at),
    }));
}

const asRemembered = (job: QueueJob): RememberedIncident[] => {
  const answer = job.kind === JOB.incident && answerOf(job);
  if (!answer) return [];
  const {id, electionId, title, createdAt} = answer;
  return [{id: asText(id), electionId: asText(electionId), title: asText(title), at: asText(createdAt)}];
};

const withArrived = (known: RememberedIncident[], jobs: readonly QueueJob[]) => [
  ...jobs.flatMap(asRemembered).filter(({id}) => !known.some(incident => incident.id === id)),
  ...known,
];

let remembering = Promise.resolve();

/** Saves the incidents that have arrived. In sequence: in parallel, one write could undo another. */
const remember = () => {
  remembering = remembering.then(async () => {
    const owner = currentOwner();
    const known = await myIncidents();
    const all = withArrived(known, listMyJobs());
    if (all.length === known.length || !isCurrentOwner(owner)) return;
    await cacheAnswer(KEPT, all.slice(0, MOST_REMEMBERED));
  });
};

let hasStarted = false;
/** Saves each incident as soon as it has arrived, whichever page is open. */
export function startAgentFollowUps() {
  if (hasStarted) return;
  hasStarted = true;
  onChange(job => {
    if (job.kind === JOB.incident && job.status === 'received') remember();
  });
  remember();
}

/** Returns the agent's sent incidents. New ones come from their jobs, since a full phone can't save them. */
export function useMyIncidents(jobs: readonly QueueJob[]): RememberedIncident[] {
  const [known, setKnown] = useState<RememberedIncident[]>([]);
  useEffect(() => void myIncidents().then(setKnown), []);
  return withArrived(known, jobs);
}
