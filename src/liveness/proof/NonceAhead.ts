import {messageOf} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import {withTimeout} from '../../core/withTimeout';
import {type LivenessNonce, requestLivenessNonce} from './livenessService';

const WAIT_MS = 6000;
/** A nonce with less time left could expire during the check. */
const MUST_LAST_MS = 90_000;

/** Requests the server's nonce for a check while the member still reads the introduction. */
export class NonceAhead {
  private asked: {sessionId: string; nonce: Promise<LivenessNonce | null>} | null = null;

  askFor(sessionId: string | null): void {
    this.asked = sessionId ? {sessionId, nonce: requestLivenessNonce(sessionId).catch(() => null)} : null;
  }

  /** Returns the nonce requested before or, if it is missing, of another session or about to expire, a new one. */
  async take(sessionId: string | null) {
    if (!sessionId) return {nonce: null, nonceError: null};
    const {asked} = this;
    this.asked = null;
    const known = asked?.sessionId === sessionId ? await withTimeout(WAIT_MS, asked.nonce, null) : null;
    const lastsLong = !known?.expiresAt || known.expiresAt - now() >= MUST_LAST_MS;
    if (known?.nonce && lastsLong) return {nonce: known, nonceError: null};
    try {
      return {nonce: await requestLivenessNonce(sessionId, WAIT_MS), nonceError: null};
    } catch (error) {
      return {nonce: null, nonceError: messageOf(error, 'The nonce request failed')};
    }
  }
}
