import {TimedOut} from '../../core/api/fetchWhole';
import {LIVE_FRAME_TIMEOUT_MS, mlFetch, mlUpload} from '../../core/api/mlServer';
import {multipart} from '../../core/api/multipart';
import {asNumber, asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import {normalise} from '../words/matching';
import '../texts/byServer';
import type {FrameAnswer} from './tickRing';

const VOICE_STALL_MS = 45_000;

export interface JudgedFrame extends FrameAnswer {
  hasFace: boolean;
  score: number | null;
}

/** Returns what the ML server sees in a frame while the head should go in `direction`; null if it gives no result. */
export async function judgeFrame(
  snapshot: string,
  direction: string,
  sessionId: string | null,
): Promise<JudgedFrame | null> {
  const body = await multipart({
    frame: {uri: snapshot, type: 'image/jpeg', name: 'frame.jpg'},
    challenge_type: 'HEAD_ROTATION',
    target_direction: direction,
    source: 'mobile_front',
    session_id: sessionId ?? undefined,
  });
  const answer = await mlFetch('/liveness/analyze-frame', {method: 'POST', body}, LIVE_FRAME_TIMEOUT_MS);
  if (!answer.ok) return null;
  const result = asRecord(await answer.json());
  const {face_angle, magnitude, warmup} = asRecord(asRecord(result.details).challenge);
  return {
    hasFace: result.face_detected === true,
    score: asNumber(result.liveness_score) ?? null,
    angle: asNumber(face_angle) ?? 0,
    magnitude: asNumber(magnitude) ?? 0,
    isWarmUp: warmup === true,
  };
}

export interface JudgedWords {
  heard: string[];
  /** What went wrong, in the member's language; null if all words were heard. */
  problem: string | null;
}

/** Returns which words the ML server hears in a recording. */
export async function judgeWords(
  recording: string,
  words: string[],
  sessionId: string | null,
): Promise<JudgedWords> {
  try {
    const body = await multipart({
      audio: {uri: recording, type: 'video/mp4', name: 'voice.mp4'},
      expected_words: words.join(','),
      session_id: sessionId ?? undefined,
    });
    const answer = await mlUpload('/voice/transcribe-verify', body, VOICE_STALL_MS);
    if (!answer.ok) return {heard: [], problem: tr('liveness.legacy.verifyFailed')};
    const {passed, matched_words, error} = asRecord(await answer.json());
    if (passed === true) return {heard: words, problem: null};
    const heard = Array.isArray(matched_words) ? matched_words.map(asText) : [];
    const counted = {matched: new Set(heard.map(normalise)).size, total: words.length};
    return {heard, problem: asText(error) || tr('liveness.legacy.matched', counted)};
  } catch (error) {
    const text = error instanceof TimedOut ? 'liveness.legacy.tooLong' : 'liveness.legacy.noCheck';
    return {heard: [], problem: tr(text)};
  }
}
