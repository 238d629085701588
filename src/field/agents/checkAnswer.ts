import {ApiError} from '../../core/api/ApiError';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {listMyJobs, type QueueJob} from '../../core/queue/jobQueue';
import {asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import {JOB} from './jobs';
import {monitoringApi} from './monitoringApi';
import {readMe} from './records';
import '../sending/texts';

const idOf = (answer: unknown) => asText(asRecord(answer).id);

/**
 * Figures and media wait for the id of their form or incident. An answer without one may mean that the report has
 * arrived all the same: the agent's record tells the new form's id. Without any the report counts as not accepted, and
 * says that it may have arrived.
 */
export async function checkAnswer(job: QueueJob, answer: unknown): Promise<unknown> {
  if ((job.kind !== JOB.form && job.kind !== JOB.incident) || idOf(answer)) return answer;
  const id = job.kind === JOB.form && (await newFormId(job));
  if (id) return {...asRecord(answer), id};
  throw new ApiError(tr(job.kind === JOB.form ? 'agent.job.photoMayBeThere' : 'agent.job.mayBeThere'), 422);
}

/** Each photo makes a new form, so one that was known before is another photo's. */
async function newFormId({id, meta}: QueueJob): Promise<string | null> {
  const me = await monitoringApi.me().then(readMe, error => {
    if (isFinalRefusal(error)) return null;
    // The photo goes out again later, with its key, and brings the same answer.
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
