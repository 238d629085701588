import {turnNumber} from './officersTablet';
import {sessionNumber} from './session';
import {signedInMemberId} from './signedInMemberId';

/**
 * The member for whom some work is done. Call `currentOwner()` when the work begins, before the first `await`: by the
 * time a report is saved or a response comes, somebody else may be using the phone.
 */
export interface WorkOwner {
  memberId: string | null;
  /**
   * Changes with each sign-in and sign-out, and with each member whom an officer's tablet serves. Once the officer
   * has her tablet back, this value is the same as before. `sessionNumber()` doesn't change while a member is served:
   * the officer's tokens must still be renewed.
   */
  turn: string;
}

export const currentOwner = (): WorkOwner => ({
  memberId: signedInMemberId(),
  turn: `${sessionNumber()}.${turnNumber()}`,
});

export const isCurrentOwner = (owner: WorkOwner) => owner.turn === currentOwner().turn;
