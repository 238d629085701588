// biome-ignore-all lint/plugin/heldInMemory: the queue outlives a sign-out, and each write checks that the same member is still signed in.
import {useEffect, useState} from 'react';
import {listMyJobs, onChange, type QueueJob} from '../../core/queue/jobQueue';
import {asList, asText, isRecord} from '../../core/readers';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer} from '../../core/storage/cachedAnswers';
import {answerOf, JOB} from './jobs';

/** An incident that the server has received. The queue deletes its job after a day, but the agent still needs it. */
export interface SentIncident {
  id: string;
  electionId: string;
  title: string;
  at: string;
}

const INCIDENTS_KEY = 'agent.incidents';
const MAX_REMEMBERED = 200;

/** Returns the signed-in agent's sent incidents, newest first. */
export async function myIncidents(): Promise<SentIncident[]> {
  const cached = await cachedAnswer(INCIDENTS_KEY);
  return asList(cached?.answer)
    .filter(isRecord)
    .map(({id, electionId, title, at}) => ({
      id: asText(id),
      electionId: asText(electionId),
      title: asText(title),
      at: asText(at),
    }));
}

const readSentIncident = (job: QueueJob): SentIncident[] => {
  const answer = job.kind === JOB.incident && answerOf(job);
  if (!answer) return [];
  const {id, electionId, title, createdAt} = answer;
  return [{id: asText(id), electionId: asText(electionId), title: asText(title), at: asText(createdAt)}];
};

const withNewlySent = (known: SentIncident[], jobs: readonly QueueJob[]) => [
  ...jobs.flatMap(readSentIncident).filter(({id}) => !known.some(incident => incident.id === id)),
  ...known,
];

let lastSave = Promise.resolve();

/** Saves the incidents that have arrived, one write after the other: in parallel, one could undo another. */
const saveNewlySent = () => {
  lastSave = lastSave.then(async () => {
    const owner = currentOwner();
    const known = await myIncidents();
    const all = withNewlySent(known, listMyJobs());
    if (all.length === known.length || !isCurrentOwner(owner)) return;
    await cacheAnswer(INCIDENTS_KEY, all.slice(0, MAX_REMEMBERED));
  });
};

let hasStarted = false;
/** From now on, saves each incident as soon as the server has it, whichever page is open. */
export function rememberSentIncidents() {
  if (hasStarted) return;
  hasStarted = true;
  onChange(job => {
    if (job.kind === JOB.incident && job.status === 'received') saveNewlySent();
  });
  saveNewlySent();
}

/** Returns the agent's sent incidents. New ones are read from their jobs, because a full phone can't save them. */
export function useMyIncidents(jobs: readonly QueueJob[]): SentIncident[] {
  const [known, setKnown] = useState<SentIncident[]>([]);
  useEffect(() => void myIncidents().then(setKnown), []);
  return withNewlySent(known, jobs);
}
