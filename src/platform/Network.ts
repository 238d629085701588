/** Calls the listener each time the phone has found its way back to a network; gives what stops that. */
export function onBackOnline(listener: () => void): () => void {
  const heard = () => listener();
  window.addEventListener('online', heard);
  return () => window.removeEventListener('online', heard);
}
