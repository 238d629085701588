import {drawSnapshot, newCanvas, type Snapshot} from './vision/pictures';

/**
 * Snapshots of the camera's preview. The app takes several a second, analyses each and throws it away, so they stay in
 * memory. Each still has a file's address, and becomes a JPEG file when it's read there.
 */
interface KeptSnapshot {
  snapshot: Snapshot;
  /** Of the JPEG, from 0 to 100. */
  quality: number;
}

/** Each snapshot holds one of the camera's few frames. If none were left, the preview would freeze. */
const MAX_KEPT = 3;

const kept = new Map<string, KeptSnapshot>();

export function keepSnapshot(snapshot: Snapshot, quality: number): string {
  const address = `file:///snapshots/${crypto.randomUUID()}.jpg`;
  kept.set(address, {snapshot, quality});
  const [oldest] = kept.keys();
  if (kept.size > MAX_KEPT) forgetSnapshot(oldest!);
  return address;
}

export const snapshotAt = (address: string): Snapshot | undefined => kept.get(address)?.snapshot;

export async function snapshotFile(address: string): Promise<File | null> {
  const found = kept.get(address);
  if (!found) return null;
  const context = newCanvas(found.snapshot.width, found.snapshot.height);
  drawSnapshot(context, found.snapshot);
  const jpeg = await context.canvas.convertToBlob({type: 'image/jpeg', quality: found.quality / 100});
  return new File([jpeg], 'snapshot.jpg', {type: jpeg.type});
}

/** Deletes a snapshot and returns whether there was one. */
export function forgetSnapshot(address: string): boolean {
  kept.get(address)?.snapshot.frame.close();
  return kept.delete(address);
}
