import {useEffect, useMemo, useState} from 'react';
import {summariseUploads} from './summariseUploads';
import {uploadQueue} from './uploadQueue';

/** The jobs of the upload queue, kept current while a screen shows them. */
export function useUploadJobs() {
  const [jobs, setJobs] = useState(uploadQueue.list);
  useEffect(() => uploadQueue.subscribe(setJobs), []);
  return jobs;
}

const retryFailed = () => uploadQueue.retryFailed();

export function useUploads() {
  const jobs = useUploadJobs();
  return useMemo(() => ({...summariseUploads(jobs), retryFailed}), [jobs]);
}

/** The phone's own time, which moves on while something on the screen counts seconds from a moment that the phone noted. */
export function useNow(active: boolean, periodMs = 1000) {
  const [now, setNow] = useState(() => Date.now());
  useEffect(() => {
    if (!active) return;
    const tick = () => setNow(Date.now());
    tick();
    const ticking = setInterval(tick, periodMs);
    return () => clearInterval(ticking);
  }, [active, periodMs]);
  return now;
}
