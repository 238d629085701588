import {type AnyRecord, asText, recordOrNull} from '../readers';
import {uuid} from '../uuid';
import {ApiError, isUnanswered, mayBeDone, mayHaveHappened, refusedSince} from './ApiError';
import {isFinalRefusal} from './finalRefusal';

interface Sent {
  request: string;
  key: string;
  /** A try got no answer, so nobody knows whether the server has acted. */
  isUnsure: boolean;
}

/**
 * The `Idempotency-Key` of a form, held beside what was entered in it: `useFormKey` does so for a page. After a lost
 * answer the unchanged form goes out with the same key, and the server tells what became of the first try.
 */
export class FormKey {
  private sent: Sent | null;

  /** `kept` is the JSON of one whose page the phone has ended: nobody knows what became of its request. */
  constructor(kept?: AnyRecord) {
    const sent = recordOrNull(kept?.sent);
    this.sent = sent && {request: asText(sent.request), key: asText(sent.key), isUnsure: true};
  }

  /** The form was edited, or the page shows what became of it: what is sent next is another wish. */
  end() {
    this.sent = null;
  }

  async send<Answer>(request: unknown, send: (key: string) => Promise<Answer>): Promise<Answer> {
    const wanted = JSON.stringify(request);
    const sent = this.sent?.request === wanted ? this.sent : {request: wanted, key: uuid(), isUnsure: false};
    this.sent = sent;
    const endThis = () => this.sent === sent && this.end();
    try {
      const answer = await send(sent.key);
      endThis();
      return answer;
    } catch (error) {
      if (isUnanswered(error)) {
        sent.isUnsure = true;
        throw mayBeDone();
      }
      if (sent.isUnsure && error instanceof ApiError) throw refusedSince(error);
      sent.isUnsure = mayHaveHappened(error);
      if (isFinalRefusal(error)) endThis();
      throw error;
    }
  }
}
