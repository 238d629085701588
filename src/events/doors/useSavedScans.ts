import {useMemo} from 'react';
import {usePhoneJobs} from '../../core/queue/useQueue';
import {asRecord} from '../../core/readers';
import {ACCREDIT_JOB} from './accredit';

/** Counts the scans of one door that this phone has saved, whichever officer held it. */
export function useSavedScans(eventId: string) {
  const jobs = usePhoneJobs(ACCREDIT_JOB);
  return useMemo(() => {
    const scans = (jobs ?? []).filter(({meta}) => meta.eventId === eventId);
    return {
      waiting: scans.filter(({status, rejected}) => status !== 'received' && !rejected).length,
      conflicts: scans.filter(({response}) => asRecord(response).outcome === 'CONFLICT').length,
    };
  }, [jobs, eventId]);
}
