import type {CastBody} from '../../elections';
import type {TextKey} from '../../i18n';
import type {CastReceipt} from './castReceipt';

/** What became of a ballot that was sent. */
export type Outcome =
  | {state: 'recorded'; receipt: CastReceipt}
  /** Not recorded, and why. Unless the server itself refused each one that was sent, one may still come late. */
  | {state: 'notCast'; title?: string; message: string; needsRecheck?: boolean; mayComeLate?: boolean}
  /** No answer came, nor can it be found out now. */
  | {state: 'unknown'};

/** Where a ballot goes: to the server under the member's name, or by way of a polling station. */
export interface Urn {
  cast: (ballot: CastBody) => Promise<Outcome>;
  /** Asks again after an unknown outcome. */
  lookAgain: () => Promise<Outcome>;
  /** What the sign-in page says of a ballot in whose midst the session has ended. */
  partingWords: Record<Outcome['state'], TextKey>;
}
