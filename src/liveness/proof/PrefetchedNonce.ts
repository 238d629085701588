import {messageOf} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import {withTimeout} from '../../core/withTimeout';
import {type LivenessNonce, requestLivenessNonce} from './livenessService';

const WAIT_MS = 6000;
/** A nonce with less time left could expire during the check. */
const MIN_CHECK_MS = 90_000;

/** The server's nonce for a check, requested while the member still reads the introduction. */
export class PrefetchedNonce {
  private requested: {sessionId: string; nonce: Promise<LivenessNonce | null>} | null = null;

  request(sessionId: string | null): void {
    this.requested = sessionId ? {sessionId, nonce: requestLivenessNonce(sessionId).catch(() => null)} : null;
  }

  /** Returns the prefetched nonce. If it is missing, of another session or about to expire, requests a new one. */
  async take(sessionId: string | null) {
    if (!sessionId) return {nonce: null, nonceError: null};
    const {requested} = this;
    this.requested = null;
    const known =
      requested?.sessionId === sessionId ? await withTimeout(WAIT_MS, requested.nonce, null) : null;
    const lastsLong = !known?.expiresAt || known.expiresAt - now() >= MIN_CHECK_MS;
    if (known?.nonce && lastsLong) return {nonce: known, nonceError: null};
    try {
      return {nonce: await requestLivenessNonce(sessionId, WAIT_MS), nonceError: null};
    } catch (error) {
      return {nonce: null, nonceError: messageOf(error, 'The nonce request failed')};
    }
  }
}
