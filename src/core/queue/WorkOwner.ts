import {signedInMember} from '../session/signedInMember';

/** Whose work it is. A report is hers who began it, whoever holds the phone by the time it is saved. */
export interface WorkOwner {
  memberId: string | null;
}

/** Ask when the work begins, before anything is waited for. */
export const whoseWork = (): WorkOwner => ({memberId: signedInMember()});
