/** Calls the listener each time the phone has found its way back to a network; gives what stops that. */
export function onBackOnline(listener: () => void): () => void {
  const heard = () => listener();
  window.addEventListener('online', heard);
  return () => window.removeEventListener('online', heard);
}

/** What Chrome tells of the line. */
interface Line {
  type?: string;
  /** In Mbit/s. */
  downlink?: number;
  saveData?: boolean;
}

const line = () => (navigator as {connection?: Line}).connection ?? {};

/** Whether the line is known to be so slow that large files would take it up for a quarter of an hour or more. */
export const isLineWeak = () => (line().downlink ?? 1) < 0.25;

/** Whether the line is good enough for large files that nobody has asked for yet. */
export function isLineGood(): boolean {
  const {type, downlink = 0, saveData} = line();
  return !saveData && (type === 'wifi' || type === 'ethernet' || downlink >= 5);
}
