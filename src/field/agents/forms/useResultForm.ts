import {useEffect, useRef} from 'react';
import {unreachableError} from '../../../core/api/ApiError';
import {now} from '../../../core/clock';
import {liveChannel, subscribe} from '../../../core/live/liveUpdates';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../../core/requests/useRemote';
import {useAgentStore} from '../agentStore';
import {latestFormJob} from '../jobs';
import {monitoringApi} from '../monitoringApi';
import {type PollingStation, stationForm} from '../records';
import {useAgentJobs, useJob} from '../useAgent';
import {type AgentPostEntry, postsOf} from '../workflow';
import {canTypeFigures} from './formRules';
import {followedFormId, knownForm} from './knownForm';
import {formOf, type ResultForm, readForm} from './ResultForm';

const POLL_MS = 6000;

interface OpenedForm {
  race: string;
  /** The photo's job, or the form, that the page was opened for. */
  jobId?: string;
  formId?: string;
}

/**
 * Follows the form of one race at a station: through the agent's own reports, by polling while the form is being
 * read, and through live updates. If a colleague photographs the same paper again, follows the newer photo's form.
 */
export function useResultForm(
  {electionId, posting, races}: AgentPostEntry,
  station: PollingStation,
  opened: OpenedForm,
) {
  const {race} = opened;
  const stationRace = races.find(entry => entry.race === race);
  const jobs = useAgentJobs();
  const photoJob =
    useJob(jobs, opened.jobId) ?? latestFormJob(jobs, {electionId, race, stationCode: station.code});

  const lastAnswerAt = useRef<number | null>(null);
  const {
    data: loadedForm,
    refresh,
    update,
  } = useRemote<ResultForm | null>(async () => {
    if (!formId) return null;
    const loaded = await loadNewestForm(formId, posting.id, race, known.form?.status);
    lastAnswerAt.current = now();
    return loaded;
  });

  const sources = {loadedForm, jobs, photoJob, stationRace};
  const formId = followedFormId(sources, opened.formId);
  const firstFormId = useRef(formId);
  firstFormId.current ??= formId;
  const known = knownForm(sources, formId, firstFormId.current);
  const {figuresJob, arrivedFiguresJob} = known;

  // The race's record doesn't say why headquarters has rejected a form, so keep polling for the form itself.
  useRefreshOnFocus(() => formId && refresh(), {
    everyMs: formId && (known.isReading || known.isDecidedInRecord) ? POLL_MS : undefined,
  });

  useEffect(() => {
    if (!formId) return;
    return subscribe(
      [liveChannel.monitoring(electionId)],
      ({type, payload}) => {
        const changed = type === 'mon.form.updated' ? readForm(payload) : null;
        if (changed?.id !== formId) return;
        lastAnswerAt.current = now();
        if (changed.status === 'SUPERSEDED') void refresh();
        else update(() => changed);
      },
      () => void refresh(),
    );
  }, [electionId, formId, update, refresh]);

  useEffect(() => {
    const formWithFigures = formOf(arrivedFiguresJob);
    if (!formWithFigures) return;
    update(() => formWithFigures);
    // The server repeats its first answer to a retry. Headquarters may have decided after that answer.
    if (loadedForm) void refresh();
  }, [arrivedFiguresJob?.id]);

  const refusedFiguresId = figuresJob?.rejected && figuresJob.id;
  useEffect(() => {
    // The numbers may have been refused because the form has changed, for instance by a colleague's newer photo.
    if (refusedFiguresId) void refresh();
  }, [refusedFiguresId, refresh]);

  const refusedPhotoId = photoJob?.rejected && photoJob.id;
  useEffect(() => {
    // Headquarters may have verified the form meanwhile, which only the race's record says.
    if (refusedPhotoId) void useAgentStore.getState().reloadAfterChange();
  }, [refusedPhotoId]);

  return {
    ...known,
    formType: stationRace?.formType || stationForm(race),
    formId,
    firstFormId: firstFormId.current,
    /** True if a colleague's newer photo of the same paper counts instead of the one that the page showed first. */
    isPhotoReplaced: formId !== firstFormId.current,
    photoJob,
    lastAnswerAt,
  };
}

export type FollowedForm = ReturnType<typeof useResultForm>;

/** Loads a form. If a newer photo has replaced it, returns the form of that photo, which the race's record names. */
async function loadNewestForm(
  formId: string,
  postingId: string,
  race: string,
  shownStatus: string | undefined,
) {
  const form = readForm(await monitoringApi.form(formId));
  if (form?.status !== 'SUPERSEDED') return form;
  try {
    const me = await useAgentStore.getState().reloadAfterChange();
    // After a failed reload, `me` is an earlier record, which may name an even older form.
    if (useAgentStore.getState().failed) throw unreachableError();
    const post = postsOf(me).find(({posting}) => posting.id === postingId);
    const newerId = post?.races.find(entry => entry.race === race)?.formId;
    return newerId && newerId !== formId ? readForm(await monitoringApi.form(newerId)) : form;
  } catch (failure) {
    // An error leaves the page as it is, so that the agent can go on typing. But a page that says "Confirmed" must show
    // that the form has been replaced.
    if (canTypeFigures(shownStatus)) throw failure;
    return form;
  }
}
