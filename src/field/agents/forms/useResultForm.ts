import {useEffect, useRef} from 'react';
import {useInView} from '../../../core/asking/useInView';
import {useRemote} from '../../../core/asking/useRemote';
import {now} from '../../../core/clock';
import {rtChannel, subscribe} from '../../../core/live/liveUpdates';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {monitoringApi} from '../monitoringApi';
import {formIdFor, isBeingRead} from './formRules';
import {formOf, type ResultForm, readForm} from './ResultForm';

const POLL_MS = 6000;

interface FollowedForm {
  electionId: string | undefined;
  photoJob: QueueJob | null;
  /** From where the page was opened, and from the record of the race. */
  routeFormId: string | undefined;
  stationFormId: string | null | undefined;
}

/** Follows one result form: by its photo's answer, by asking while it is being read, and by live events. */
export function useResultForm({electionId, photoJob, routeFormId, stationFormId}: FollowedForm) {
  const lastOkAt = useRef<number | null>(null);
  const photoForm = formOf(photoJob);
  const known = useRef<string | null>(null);
  const {data, refresh, update} = useRemote<ResultForm | null>(async () => {
    if (!known.current) return null;
    const form = readForm(await monitoringApi.form(known.current));
    lastOkAt.current = now();
    return form;
  });
  const form = data ?? photoForm;
  const formId = formIdFor({
    loadedId: data?.id,
    jobFormId: photoForm?.id,
    isPhotoOnItsWay: photoJob !== null && photoJob.status !== 'received' && !photoJob.rejected,
    routeFormId,
    stationFormId,
  });
  known.current = formId;

  const isReading = !form || isBeingRead(form.status);
  useInView(() => formId && refresh(), {everyMs: formId && isReading ? POLL_MS : undefined});

  useEffect(() => {
    if (!electionId || !formId) return;
    return subscribe([rtChannel.mon(electionId)], ({type, payload}) => {
      const changed = type === 'mon.form.updated' ? readForm(payload) : null;
      if (changed?.id !== formId) return;
      lastOkAt.current = now();
      update(() => changed);
    });
  }, [electionId, formId, update]);

  return {form, formId, isReading, lastOkAt, update};
}
