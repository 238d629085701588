/** What other features take from here. */
export {allowCamera, offerSettings} from './cameraPermission';
export {CameraNotice} from './capture/CameraNotice';
export {CardCamera} from './capture/CardCamera';
export {CardGuide} from './capture/CardGuide';
export {cardAdvice, checkAloud} from './capture/cardAdvice';
export {InfoSheet} from './capture/InfoSheet';
export {InkNote} from './capture/InkNote';
export {identityStep} from './capture/identityStep';
export {LiveCheckDown} from './capture/LiveCheckDown';
export {LiveTag} from './capture/LiveTag';
export {Patience} from './capture/Patience';
export {TakeAnew} from './capture/TakeAnew';
export {TurnOver} from './capture/TurnOver';
export * from './capture/useCardCapture';
export * from './capture/useCardReading';
export {useLiveCheckWatch} from './capture/useLiveCheckWatch';
export {compareWithProfile, profileMismatchText} from './cardRead/compareWithProfile';
export {PhoneReadPanel} from './cardRead/PhoneReadPanel';
export * from './cardRead/phoneRead';
export type {LiveFrameCheck} from './cardRead/photoChecks';
export type {MrzRead} from './cardRead/readMrz';
export type {MrzProbeHit, MrzProbeStatus} from './cardRead/useMrzProbe';
export {localDate, localFieldWord, localGender, localListFields} from './fields/localWords';
export {PlaceFields} from './fields/PlaceFields';
export type {PlaceChoice} from './fields/places';
export type {LivenessResult} from './identityRecords';
export {beginMemberCheck, endMemberCheck, noteIn, useKYCStore} from './kycStore';
export {dropPhoto, dropPhotosOf, keepPhoto, preparedPhoto} from './photos/identityPhotos';
export {type IdentityUpload, sendUpload} from './uploads/identityUploads';
export {summariseUploads, uploadsOf} from './uploads/summariseUploads';
export {uploadQueue} from './uploads/uploadQueue';
export {useUploadJobs} from './uploads/useUploads';
export {type IdPhotos, submissionState, type VerificationSession} from './verification/VerificationSession';
export {fetchProgress, fetchSession, sendForReview} from './verification/verificationService';
export {
  detectFaces,
  discardSnapshot,
  type FaceDetection,
  largestFace,
  prepareToRead,
  recognizeText,
  resizeForUpload,
  visionAvailable,
} from './visionBridge';
