import {ApiError} from '../../core/api/ApiError';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {listMyJobs, type QueueJob} from '../../core/queue/jobQueue';
import {asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import {JOB} from './jobs';
import {monitoringApi} from './monitoringApi';
import {readAgentRecord} from './records';
import '../sending/texts';

const idOf = (answer: unknown) => asText(asRecord(answer).id);

/**
 * Makes sure that the server's answer to a form or incident has an id: without it, figures and media can't be sent. If
 * the answer has none, looks for the new form's id in the agent's record. If there is none either, throws an error that
 * the report may have arrived.
 */
export async function checkAnswer(job: QueueJob, answer: unknown): Promise<unknown> {
  if ((job.kind !== JOB.form && job.kind !== JOB.incident) || idOf(answer)) return answer;
  const id = job.kind === JOB.form && (await newFormId(job));
  if (id) return {...asRecord(answer), id};
  throw new ApiError(tr(job.kind === JOB.form ? 'agent.job.photoMayBeThere' : 'agent.job.mayBeThere'), 422);
}

/** Returns the id of the form made from this photo. An id that was known before belongs to an earlier photo. */
async function newFormId({id, meta}: QueueJob): Promise<string | null> {
  const me = await monitoringApi.me().then(readAgentRecord, error => {
    if (isFinalRefusal(error)) return null;
    // The queue then sends the photo again later with the same key, and gets the same answer.
    throw error;
  });
  const {formId = null} =
    me?.elections
      .find(({election}) => election.id === meta.electionId)
      ?.racesAtStation.find(({race, stationCode}) => race === meta.race && stationCode === meta.areaCode) ??
    {};
  const others = listMyJobs(JOB.form).filter(job => job.id !== id);
  const isKnown = formId === meta.formIdBefore || others.some(({response}) => idOf(response) === formId);
  return isKnown ? null : formId;
}
