import type {QueueJob} from '../../../core/queue/jobQueue';
import {asText} from '../../../core/readers';
import {isWaiting} from '../../sending/jobWords';
import {latestFiguresJob} from '../jobs';
import type {StationRace} from '../records';
import {canTypeFigures, formIdFor, isBeingRead} from './formRules';
import {formOf, type ResultForm} from './ResultForm';

/**
 * All that the phone knows of a race's form. `loadedForm` wins, because every newer answer of the server goes into it.
 * Until the form is loaded, for instance without signal, the answer to the agent's numbers wins over the earlier one to
 * her photo. The race's record comes last: of the form, it has only the id and the status. Only headquarters' decision
 * in it wins over those answers.
 */
interface FormSources {
  /** The form that the page has last loaded or received. After a colleague's newer photo, it's that photo's form. */
  loadedForm: ResultForm | null;
  /** The agent's reports, newest first. */
  jobs: readonly QueueJob[];
  /** The report with her photo of the form. */
  photoJob: QueueJob | null;
  stationRace: StationRace | undefined;
}

/** Returns the id of the form that a page follows; null while the server has none, as far as the phone knows. */
export function followedFormId({loadedForm, jobs, photoJob, stationRace}: FormSources, openedId?: string) {
  // If a colleague has photographed the form again, the agent's numbers may have gone to that newer photo's form.
  const sentId = latestFiguresJob(jobs, null, photoJob?.id ?? null)?.meta.formId;
  return formIdFor({
    loadedId: loadedForm?.id,
    jobFormId: asText(sentId) || formOf(photoJob)?.id,
    isPhotoOnItsWay: photoJob !== null && isWaiting(photoJob),
    routeFormId: openedId,
    stationFormId: stationRace?.formId,
  });
}

/**
 * Returns what a page shows of the form that it follows. `firstFormId` is another form if a colleague has photographed
 * the paper again since the page was opened.
 */
export function knownForm(
  {loadedForm, jobs, photoJob, stationRace}: FormSources,
  formId: string | null,
  firstFormId: string | null,
) {
  // Numbers that have arrived for the replaced photo don't count for the newer one. Refused ones can be sent again.
  const currentJobs = jobs.filter(
    ({status, meta}) => formId === firstFormId || status !== 'received' || meta.formId === formId,
  );
  const photoJobId = photoJob?.id ?? null;
  const figuresJob =
    latestFiguresJob(currentJobs, formId, photoJobId) ?? latestFiguresJob(currentJobs, firstFormId, null);
  const arrivedJobs = currentJobs.filter(({status}) => status === 'received');
  const arrivedFiguresJob = latestFiguresJob(arrivedJobs, formId, photoJobId);

  const photoForm = formOf(photoJob);
  const answer = formOf(arrivedFiguresJob) ?? photoForm;
  // If headquarters has decided after that answer, the race's record has the new status.
  const recordedStatus = answer?.id === stationRace?.formId ? stationRace?.formStatus : null;
  const decidedStatus = loadedForm || canTypeFigures(recordedStatus) ? null : recordedStatus;
  const form = loadedForm ?? (answer && {...answer, status: decidedStatus ?? answer.status});
  // The phone's own copy of the photo needs no download.
  const photoOnPhone = form && form.id !== photoForm?.id ? null : photoJob?.files[0]?.uri;
  return {
    form,
    // While a new photo is being sent, the race's record still has the status of the earlier form.
    status: form ? form.status : photoJob && !photoJob.rejected ? null : stationRace?.formStatus,
    isDecidedInRecord: decidedStatus !== null,
    isReading: !form || isBeingRead(form.status),
    candidates: stationRace?.candidates.length ? stationRace.candidates : (form?.lines ?? []),
    photo: photoOnPhone ?? form?.photoUrl,
    figuresJob,
    arrivedFiguresJob,
  };
}
