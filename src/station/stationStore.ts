import {createStoreUntil} from '../core/session/createStoreUntil';
import type {StationEnrolment, StationMemberHit, StationVote} from './records';

interface Approval {
  enrolment: StationEnrolment | null;
  /** True once the stored approval has been read. */
  loaded: boolean;
}

/** The tablet's approval, which counts for every officer. `enrolment.ts` stores it. */
export const useApproval = createStoreUntil<Approval>('appEnds')(() => ({enrolment: null, loaded: false}));

interface StationState {
  /** True while station mode is open. The station's key then signs the requests. */
  active: boolean;
  /** Why the station's key was last refused; null if it wasn't. */
  keyRefusal: string | null;
  /** The member whose identity is being checked, and the session of that check. */
  member: StationMemberHit | null;
  sessionId: string | null;
  vote: StationVote | null;
  /** The enrolment code, passed from the page that scans it to the page that sends it. */
  scannedCode: string | null;
}

interface StationActions {
  setScannedCode: (code: string | null) => void;
  setActive: (active: boolean) => void;
  setKeyRefusal: (reason: string | null) => void;
  setCheck: (member: StationMemberHit | null, sessionId: string | null) => void;
  setVote: (vote: StationVote | null) => void;
  patchVote: (changes: Partial<StationVote>) => void;
}

/** The polling station that an officer has opened on the tablet. Never stored. */
export const useStationStore = createStoreUntil<StationState & StationActions>('signOut')(set => ({
  active: false,
  keyRefusal: null,
  member: null,
  sessionId: null,
  vote: null,
  scannedCode: null,
  setScannedCode: scannedCode => set({scannedCode}),
  setActive: active => set({active}),
  setKeyRefusal: keyRefusal => set({keyRefusal}),
  setCheck: (member, sessionId) => set({member, sessionId}),
  setVote: vote => set({vote}),
  patchVote: changes => set(({vote}) => ({vote: vote && {...vote, ...changes}})),
}));
