/** Calls the listener each time the phone is back online. Returns a function that stops this. */
export function onBackOnline(listener: () => void): () => void {
  const onOnline = () => listener();
  window.addEventListener('online', onOnline);
  return () => window.removeEventListener('online', onOnline);
}

/** What Chrome tells about the connection. Other browsers tell nothing. */
interface Connection {
  /** In Mbit/s. */
  downlink?: number;
  saveData?: boolean;
}

const connection = () => (navigator as {connection?: Connection}).connection ?? {};

/** True when the connection is known to be so slow that the servers' answers would wait behind large files for too long. */
export const isConnectionWeak = () => (connection().downlink ?? 1) < 0.25;

/** True when large files may load before they are needed. Members can tell their browser to save data. */
export const canPreload = () => !connection().saveData && !isConnectionWeak();
