/** Calls the listener each time the phone is back online. Returns a function that stops this. */
export function onBackOnline(listener: () => void): () => void {
  const onOnline = () => listener();
  window.addEventListener('online', onOnline);
  return () => window.removeEventListener('online', onOnline);
}

/** What Chrome tells about the connection. Other browsers tell nothing. */
interface Connection {
  type?: string;
  /** In Mbit/s. */
  downlink?: number;
  saveData?: boolean;
}

const connection = () => (navigator as {connection?: Connection}).connection ?? {};

/** True when the connection is known to be so slow that large files would block it for a quarter of an hour or more. */
export const isConnectionWeak = () => (connection().downlink ?? 1) < 0.25;

/** True when the member has told her browser to save data. */
export const isSavingData = () => connection().saveData === true;

/** True when the connection is good enough to load large files in advance. */
export function isConnectionGood(): boolean {
  const {type, downlink = 0} = connection();
  return !isSavingData() && (type === 'wifi' || type === 'ethernet' || downlink >= 5);
}
