import {create} from 'zustand';
import type {StationEnrolment, StationMemberHit, StationVote} from './records';

interface StationState {
  enrolment: StationEnrolment | null;
  /** What the tablet keeps of its enrolment has been read. */
  loaded: boolean;
  /** Station mode is open: the station's key signs. */
  active: boolean;
  /** Why the station's key was last refused, since station mode opened. */
  keyRefused: string | null;
  /** The member whose identity is being checked, and the session of that check. */
  member: StationMemberHit | null;
  sessionId: string | null;
  vote: StationVote | null;
  /** From the page that reads the code to the one that sends it. */
  scannedCode: string | null;
}

interface StationActions {
  setScannedCode: (code: string | null) => void;
  setEnrolment: (enrolment: StationEnrolment | null) => void;
  setLoaded: () => void;
  setActive: (active: boolean) => void;
  setKeyRefused: (reason: string | null) => void;
  setCheck: (member: StationMemberHit | null, sessionId: string | null) => void;
  setVote: (vote: StationVote | null) => void;
  patchVote: (changes: Partial<StationVote>) => void;
}

/** The polling station that this tablet is. Nothing of it is kept but the enrolment; see `enrolment.ts`. */
export const useStationStore = create<StationState & StationActions>()(set => ({
  enrolment: null,
  loaded: false,
  active: false,
  keyRefused: null,
  member: null,
  sessionId: null,
  vote: null,
  scannedCode: null,
  setScannedCode: scannedCode => set({scannedCode}),
  setEnrolment: enrolment => set({enrolment, keyRefused: null}),
  setLoaded: () => set({loaded: true}),
  setActive: active => set({active}),
  setKeyRefused: keyRefused => set({keyRefused}),
  setCheck: (member, sessionId) => set({member, sessionId}),
  setVote: vote => set({vote}),
  patchVote: changes => set(({vote}) => ({vote: vote && {...vote, ...changes}})),
}));
