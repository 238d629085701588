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

/** How long the server takes to include a new upload in its responses. */
const SERVER_DELAY_MS = 700;

/** Calls `request` each time another upload has arrived. */
export function useAfterUpload(sent: readonly UploadJob[], request: () => unknown) {
  const count = sent.length;
  const before = useRef(count);
  const sendRequest = useEffectEvent(request);
  useEffect(() => {
    const hasMore = count > before.current;
    before.current = count;
    if (!hasMore) return;
    const timer = setTimeout(() => sendRequest(), SERVER_DELAY_MS);
    return () => clearTimeout(timer);
  }, [count]);
}
