import {APP_VERSION} from '../../core/build/config';
import {recognizeText, visionAvailable} from '../../core/camera/visionBridge';
import {type MrzRead, readMrz} from './readMrz';
import type {MrzProbeHit} from './useMrzProbe';

/** A card that the phone has read. */
export interface PhoneRead {
  read: MrzRead;
  ms: number;
  /** Whether this was read from the photo, or from the preview shortly before it. */
  frame: 'photo' | 'preview';
}

export interface PhoneReadResult {
  /** Null when the photo shows no code lines. */
  read: MrzRead | null;
  ms: number;
  /** False if this phone couldn't start reading. */
  ran: boolean;
}

export async function readMrzOnPhone(photoUri: string, maxDim = 1600): Promise<PhoneReadResult> {
  if (!visionAvailable) return {read: null, ms: 0, ran: false};
  const startedAt = Date.now();
  const recognised = await recognizeText(photoUri, maxDim, 'codeLines');
  const read = recognised && readMrz(recognised.lines);
  return {read, ms: Date.now() - startedAt, ran: recognised !== null};
}

/** Returns what was read from the photo or, if that failed, from the preview just before it. */
export function phoneReadFrom({read, ms}: PhoneReadResult, hit: MrzProbeHit | null): PhoneRead | null {
  if (read?.success) return {read, ms, frame: 'photo'};
  return hit && {read: hit.read, ms: hit.ms, frame: 'preview'};
}

/** Returns what the phone has read, in the server's format. */
export function deviceReadPayload({read, ms, frame}: PhoneRead) {
  const {confidence, source, ...fields} = read;
  return {
    source: 'device',
    engine: 'mlkit-text-latin',
    app: APP_VERSION,
    frame,
    ms,
    ...fields,
    /** Tells the server that this app accepts a name corrected from the card's front. */
    accepts_name_suggestion: true,
  };
}
export type DeviceReadPayload = ReturnType<typeof deviceReadPayload>;
