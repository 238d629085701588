import {createJSONStorage, persist} from 'zustand/middleware';
import {asDateTime, asNumber, asRecord, readFields, recordOrNull, textOrNull} from '../core/readers';
import {createStoreUntil} from '../core/session/createStoreUntil';
import {officersState, switchToMember} from '../core/session/officersTablet';
import {useAuthStore} from '../core/session/session';
import {signedInMemberId} from '../core/session/signedInMemberId';
import {secureStateStorage} from '../core/storage/secureStorage';
import type {
  ChipSummary,
  FingerprintResult,
  LivenessResult,
  UnsentUpload,
  UnsentUploads,
} from './identityRecords';
import {normaliseSession, type VerificationSession} from './verification/VerificationSession';

/** The part of a member's identity check that is stored on the phone, so that it survives a restart of the app. */
export interface PersistedCheck {
  sessionId: string | null;
  currentStep: number;
  /** Photos are "file://" addresses. An empty text means that the photo must be taken again. */
  frontImageUri: string | null;
  backImageUri: string | null;
  selfieUri: string | null;
  mrzData: unknown;
  livenessResult: LivenessResult | null;
  biometricResult: unknown;
  fingerprintResult: FingerprintResult | null;
  faceResult: {enrolled?: boolean} | null;
  /** The server's record of the attempt. */
  verificationResult: VerificationSession | null;
  chipSummary: ChipSummary | null;
  /** What hasn't reached the server yet; `uploads/identityUploads.ts` sends it. */
  unsent: UnsentUploads;
}

export interface KYCState extends PersistedCheck {
  nfcResult: unknown;
  isProcessing: boolean;
  error: string | null;
}

interface KYCActions {
  /** Changes the session, and removes the photos and results of the one before. */
  setSessionId: (sessionId: string | null) => void;
  setStep: (currentStep: number) => void;
  setFrontImage: (frontImageUri: string | null) => void;
  setBackImage: (backImageUri: string | null) => void;
  setSelfie: (selfieUri: string | null) => void;
  setMrzData: (mrzData: unknown) => void;
  setNfcResult: (nfcResult: unknown) => void;
  setLivenessResult: (livenessResult: LivenessResult | null) => void;
  setBiometricResult: (biometricResult: unknown) => void;
  setFingerprintResult: (fingerprintResult: FingerprintResult | null) => void;
  setVerificationResult: (verificationResult: VerificationSession | null) => void;
  setChipSummary: (chipSummary: ChipSummary | null) => void;
  setProcessing: (isProcessing: boolean) => void;
  setError: (error: string | null) => void;
  reset: () => void;
}

/** The values that belong to one verification session, all empty. */
const emptySession = {
  currentStep: 1,
  frontImageUri: null,
  backImageUri: null,
  selfieUri: null,
  mrzData: null,
  livenessResult: null,
  fingerprintResult: null,
  verificationResult: null,
  unsent: {},
};
const emptyCheck: PersistedCheck = {
  sessionId: null,
  ...emptySession,
  biometricResult: null,
  faceResult: null,
  chipSummary: null,
};
const initial: KYCState = {...emptyCheck, nfcResult: null, isProcessing: false, error: null};

const persistedPart = (state: KYCState) =>
  Object.fromEntries(
    Object.keys(emptyCheck).map(field => [field, state[field as keyof PersistedCheck]]),
  ) as unknown as PersistedCheck;

const STORAGE_KEY = 'quillmere-kyc-store';
type StoredCheck = PersistedCheck & {ownerId: string | null};

const fileOrNull = (value: unknown) => (typeof value === 'string' ? value : null);
const readUpload = (stored: unknown): UnsentUpload =>
  readFields(stored, {file: fileOrNull, data: recordOrNull});

function readChipSummary(stored: unknown): ChipSummary | null {
  const {readAt, bacAuthenticated, photoRead, readTimeMs} = asRecord(stored);
  const at = asDateTime(readAt);
  if (!at) return null;
  return {
    readAt: at,
    bacAuthenticated: bacAuthenticated === true,
    photoRead: photoRead === true,
    readTimeMs: asNumber(readTimeMs) ?? 0,
  };
}

/** Reads a check stored on the phone, perhaps by an older version of the app. */
function readStored(stored: unknown): StoredCheck {
  const fields = asRecord(stored);
  const unsent = Object.entries(asRecord(fields.unsent)).map(([kind, upload]) => [kind, readUpload(upload)]);
  return {
    ...emptyCheck,
    // Results that the app itself never reads are taken over unchanged.
    ...(fields as Partial<PersistedCheck>),
    sessionId: textOrNull(fields.sessionId),
    currentStep: asNumber(fields.currentStep) ?? 1,
    frontImageUri: fileOrNull(fields.frontImageUri),
    backImageUri: fileOrNull(fields.backImageUri),
    selfieUri: fileOrNull(fields.selfieUri),
    verificationResult: normaliseSession(fields.verificationResult),
    chipSummary: readChipSummary(fields.chipSummary),
    unsent: Object.fromEntries(unsent),
    ownerId: textOrNull(fields.ownerId),
  };
}

/** The member whose check the store holds. */
// biome-ignore lint/plugin/heldInMemory: the next sign-in needs it, to tell whether the stored check is somebody else's.
let ownerId: string | null = null;
/** True once the check has changed. The stored check, which loads later, would undo that change. */
let changedSinceStart = false;

/** The identity check that the member is in the middle of. */
export const useKYCStore = createStoreUntil<KYCState & KYCActions>('nextPerson')(
  persist(
    set => ({
      ...initial,
      setSessionId: sessionId =>
        set(check => (check.sessionId === sessionId ? check : {...emptySession, sessionId})),
      setStep: currentStep => set({currentStep}),
      setFrontImage: frontImageUri => set({frontImageUri}),
      setBackImage: backImageUri => set({backImageUri}),
      setSelfie: selfieUri => set({selfieUri}),
      setMrzData: mrzData => set({mrzData}),
      setNfcResult: nfcResult => set({nfcResult}),
      setLivenessResult: livenessResult => set({livenessResult}),
      setBiometricResult: biometricResult => set({biometricResult}),
      setFingerprintResult: fingerprintResult => set({fingerprintResult}),
      setVerificationResult: verificationResult => set({verificationResult}),
      setChipSummary: chipSummary => set({chipSummary}),
      setProcessing: isProcessing => set({isProcessing}),
      setError: error => set({error}),
      reset: () => set(initial),
    }),
    {
      name: STORAGE_KEY,
      storage: createJSONStorage(() => secureStateStorage),
      partialize: (state): StoredCheck => ({...persistedPart(officersOwnCheck() ?? state), ownerId}),
      merge: (stored, current) => {
        if (!stored || changedSinceStart) return current;
        const {ownerId: storedOwner, ...kept} = readStored(stored);
        if (signedInMemberId() && signedInMemberId() !== storedOwner) {
          void secureStateStorage.removeItem(STORAGE_KEY);
          return current;
        }
        ownerId = storedOwner;
        return {...current, ...kept};
      },
    },
  ),
);

/**
 * Returns the officer's own check while her tablet serves a member, otherwise null. Only the officer's check
 * is stored.
 */
export const officersOwnCheck = (): KYCState | null => officersState(useKYCStore);

useKYCStore.subscribe(() => {
  changedSinceStart = true;
});

/** Clears the check if it is another member's. The app may have loaded it before anybody was signed in. */
function clearOtherMembersCheck() {
  const memberId = signedInMemberId();
  if (!memberId || memberId === ownerId) return;
  const hadOtherOwner = ownerId !== null;
  ownerId = memberId;
  if (hadOtherOwner) useKYCStore.getState().reset();
}
useAuthStore.subscribe(clearOtherMembersCheck);
clearOtherMembersCheck();

/**
 * Stores a photo or result of the session `sessionId`. Does nothing if the store now has another session, because the
 * member has begun again or somebody else uses the phone.
 */
export function updateInSession(sessionId: string | null, update: (check: KYCActions) => void) {
  const check = useKYCStore.getState();
  if (sessionId !== null && check.sessionId === sessionId) update(check);
}

/**
 * Returns the photos and recordings that haven't reached the server yet, also those of an officer's own check while her
 * tablet serves a member. The app needs no others.
 */
export function unsentFilesOfChecks(): string[] {
  const checks = [useKYCStore.getState(), officersOwnCheck()].filter(check => check !== null);
  return checks.flatMap(({unsent}) => Object.values(unsent)).flatMap(({file}) => file || []);
}

/** Begins a member's check on the tablet of the signed-in officer, whose own check is set aside. */
export function beginMemberCheck(sessionId: string) {
  switchToMember();
  useKYCStore.setState({sessionId, currentStep: 2});
}

/** True while the signed-in officer checks a member. The signed-in profile then isn't the card holder's. */
export const isCheckingMember = () => officersOwnCheck() !== null;
