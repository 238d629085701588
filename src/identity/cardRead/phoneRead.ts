import {APP_VERSION} from '../../core/build/config';
import {recognizeText, visionAvailable} from '../../core/camera/visionBridge';
import {type MrzRead, readMrz} from './readMrz';
import type {MrzProbeHit} from './useMrzProbe';

/** A card that the phone has read. */
export interface PhoneRead {
  read: MrzRead;
  ms: number;
  /** Whether the captured photo was read, or the preview shortly before it. */
  frame: 'photo' | 'preview';
}

export interface PhoneReadResult {
  /** Null when the photo shows no code lines. */
  read: MrzRead | null;
  ms: number;
  /** False when this phone couldn't even try. */
  ran: boolean;
}

export async function readMrzOnPhone(photoUri: string, maxDim = 1600): Promise<PhoneReadResult> {
  if (!visionAvailable) return {read: null, ms: 0, ran: false};
  const startedAt = Date.now();
  const recognised = await recognizeText(photoUri, maxDim, 'codeLines');
  const read = recognised && readMrz(recognised.lines);
  return {read, ms: Date.now() - startedAt, ran: recognised !== null};
}

/** The photo's read or, where that one failed, what the preview showed just before. */
export function phoneReadFrom({read, ms}: PhoneReadResult, hit: MrzProbeHit | null): PhoneRead | null {
  if (read?.success) return {read, ms, frame: 'photo'};
  return hit && {read: hit.read, ms: hit.ms, frame: 'preview'};
}

/** The phone's read as the server takes it. */
export function deviceReadPayload({read, ms, frame}: PhoneRead) {
  const {confidence, source, ...fields} = read;
  return {
    source: 'device',
    engine: 'mlkit-text-latin',
    app: APP_VERSION,
    frame,
    ms,
    ...fields,
    /** This app can take a name corrected by the card's front. */
    accepts_name_suggestion: true,
  };
}
export type DeviceReadPayload = ReturnType<typeof deviceReadPayload>;
