import type {CastBody} from '../../elections';
import type {TextKey} from '../../i18n';
import type {CastReceipt} from './castReceipt';

/** What became of a ballot that was sent. */
export type Outcome =
  | {state: 'recorded'; receipt: CastReceipt}
  /** Not recorded, and why. With `mayComeLate` the ballot may still be recorded: not every try was clearly refused. */
  | {state: 'notCast'; title?: string; message: string; needsRecheck?: boolean; mayComeLate?: boolean}
  /** No response came, and asking for the outcome has failed too. */
  | {state: 'unknown'};

/** Where a ballot goes: to the server under the member's name, or by way of a polling station. */
export interface BallotBox {
  cast: (ballot: CastBody) => Promise<Outcome>;
  /** Asks again what became of the ballot, as long as that isn't certain. */
  checkAgain: () => Promise<Outcome>;
  /** What the sign-in page says if the session ends while the ballot is open. Until the cast, `notCast` counts. */
  signOutNotices: Record<Outcome['state'], TextKey>;
}
