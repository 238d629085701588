import {useEffect, useEffectEvent, useMemo, useRef, useState} from 'react';
import {summariseUploads} from './summariseUploads';
import {type UploadJob, uploadQueue} from './uploadQueue';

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

/** After an upload, it takes the server this long to include it in its responses. */
const SERVER_DELAY_MS = 700;

/** Calls `ask` each time another upload has arrived. */
export function useAfterUpload(sent: readonly UploadJob[], ask: () => unknown) {
  const count = sent.length;
  const before = useRef(count);
  const askNow = useEffectEvent(ask);
  useEffect(() => {
    const hasMore = count > before.current;
    before.current = count;
    if (!hasMore) return;
    const asking = setTimeout(() => askNow(), SERVER_DELAY_MS);
    return () => clearTimeout(asking);
  }, [count]);
}
