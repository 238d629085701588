/** Calls the listener each time the phone is back online. Returns a function that stops this. */
export function onBackOnline(listener: () => void): () => void {
  const onOnline = () => listener();
  window.addEventListener('online', onOnline);
  return () => window.removeEventListener('online', onOnline);
}

/** True when the member has told her browser to save data. Only Chrome tells this. */
export const isSavingData = () =>
  (navigator as {connection?: {saveData?: boolean}}).connection?.saveData === true;
