/** What other features may import from this folder. */
export {CardCamera} from './capture/CardCamera';
export {CheckChips} from './capture/CheckChips';
export {cardAdvice, spokenCheckResult} from './capture/cardAdvice';
export type {CardPhotos, CardSide, CardSides} from './capture/cardSides';
export {RetakePhotos} from './capture/RetakePhotos';
export {TurnCardOverlay} from './capture/TurnCardOverlay';
export * from './capture/useCardCapture';
export * from './capture/useCardReading';
export {compareWithProfile, profileMismatchText} from './cardRead/compareWithProfile';
export {PhoneReadPanel} from './cardRead/PhoneReadPanel';
export * from './cardRead/phoneRead';
export type {LiveFrameCheck} from './cardRead/photoChecks';
export type {MrzRead} from './cardRead/readMrz';
export type {MrzProbeHit, MrzProbeStatus} from './cardRead/useMrzProbe';
export {ADULT_AGE} from './fields/calendarDay';
export {localDate, localFieldWord, localGender, localListFields} from './fields/localWords';
export {PlaceFields} from './fields/PlaceFields';
export {isSamePlace, type PlaceChoice} from './fields/places';
export {listedCounty, useCounties} from './fields/usePlaceList';
export type {LivenessResult} from './identityRecords';
export {stepCounter} from './kit/stepLabels';
export {beginMemberCheck, updateInSession, useKYCStore} from './kycStore';
export {dropPhoto, dropPhotosOf, keepPhoto, preparedPhoto} from './photos/identityPhotos';
export {sendUpload} from './uploads/identityUploads';
export {stepOfUpload, summariseUploads, uploadsOf} from './uploads/summariseUploads';
export {blocksReview, uploadQueue} from './uploads/uploadQueue';
export {useUploadJobs} from './uploads/useUploads';
export {
  type IdPhotos,
  submissionState,
  type VerificationSession,
  wasSent,
} from './verification/VerificationSession';
export {
  fetchProgress,
  fetchSession,
  isIdPhotosMissingError,
  sendForReview,
} from './verification/verificationService';
