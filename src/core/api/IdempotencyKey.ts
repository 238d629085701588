import {type AnyRecord, asText, recordOrNull} from '../readers';
import {uuid} from '../uuid';
import {ApiError, isUnanswered, lostAnswerError, mayHaveHappened, refusedRetryError} from './ApiError';
import {isFinalRefusal} from './finalRefusal';

/** Drafts store this on the phone, so its fields can't be renamed. */
interface Sent {
  request: string;
  key: string;
  /** True if the server may have acted on an earlier try, for example when its response was lost. */
  isUnsure: boolean;
}

/**
 * Holds the `Idempotency-Key` of a form; pages get one from `useIdempotencyKey`. After a lost response, the unchanged
 * form is sent again with the same key, so the server returns the first result and doesn't act twice.
 */
export class IdempotencyKey {
  private sent: Sent | null;

  /** `saved` comes from a stored draft: nobody knows whether its request arrived before the app was closed. */
  constructor(saved?: AnyRecord) {
    const sent = recordOrNull(saved?.sent);
    this.sent = sent && {request: asText(sent.request), key: asText(sent.key), isUnsure: true};
  }

  /** True if the server may have acted on the last request, although it failed. */
  get isUnsure() {
    return this.sent?.isUnsure === true;
  }

  /** Call this when the form was edited or the page shows the outcome: what is sent next is a new request. */
  end() {
    this.sent = null;
  }

  async send<Answer>(request: unknown, send: (key: string) => Promise<Answer>): Promise<Answer> {
    const text = JSON.stringify(request);
    const sent = this.sent?.request === text ? this.sent : {request: text, key: uuid(), isUnsure: false};
    this.sent = sent;
    const endThisKey = () => this.sent === sent && this.end();
    try {
      const answer = await send(sent.key);
      endThisKey();
      return answer;
    } catch (error) {
      if (isUnanswered(error)) {
        sent.isUnsure = true;
        throw lostAnswerError();
      }
      if (sent.isUnsure && error instanceof ApiError) throw refusedRetryError(error);
      sent.isUnsure = mayHaveHappened(error);
      if (isFinalRefusal(error)) endThisKey();
      throw error;
    }
  }
}
