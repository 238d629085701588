// biome-ignore-all lint/plugin/heldInMemory: it follows the queue, which outlives members, and asks each time whose turn it is.
import {useEffect, useState} from 'react';
import {listMyJobs, onChange, type QueueJob} from '../../core/queue/jobQueue';
import {asList, asText, isRecord} from '../../core/readers';
import {isStillTheirs, whoseWork} from '../../core/session/WorkOwner';
import {keepAnswer, keptAnswer} from '../../core/storage/keptAnswers';
import {answerOf, JOB} from './jobs';

/** An incident that the server has taken. The queue forgets its job after a day; the agent still looks for it. */
export interface RememberedIncident {
  id: string;
  electionId: string;
  title: string;
  at: string;
}

const KEPT = 'agent.incidents';
const MOST_REMEMBERED = 200;

/** The signed-in agent's sent incidents, newest first. */
export async function myIncidents(): Promise<RememberedIncident[]> {
  const kept = await keptAnswer(KEPT);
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
  const answer = answerOf(job);
  if (!answer) return [];
  const {id, electionId, title, createdAt} = answer;
  return [{id: asText(id), electionId: asText(electionId), title: asText(title), at: asText(createdAt)}];
};

const listeners = new Set<() => void>();
let remembering = Promise.resolve();

/** One after the other, so that two answers which come together are both written. */
const remember = () => {
  remembering = remembering.then(async () => {
    const owner = whoseWork();
    const known = await myIncidents();
    const fresh = listMyJobs(JOB.incident)
      .flatMap(asRemembered)
      .filter(({id}) => !known.some(incident => incident.id === id));
    if (!fresh.length || !isStillTheirs(owner)) return;
    await keepAnswer(KEPT, [...fresh, ...known].slice(0, MOST_REMEMBERED));
    for (const listener of listeners) listener();
  });
};

let hasStarted = false;
/** Remembers each incident as soon as it has arrived, whichever page is open. */
export function startAgentFollowUps() {
  if (hasStarted) return;
  hasStarted = true;
  onChange(job => {
    if (job.kind === JOB.incident && job.status === 'received') remember();
  });
  remember();
}

export function useMyIncidents(): RememberedIncident[] {
  const [incidents, setIncidents] = useState<RememberedIncident[]>([]);
  useEffect(() => {
    const read = () => void myIncidents().then(setIncidents);
    listeners.add(read);
    read();
    return () => void listeners.delete(read);
  }, []);
  return incidents;
}
