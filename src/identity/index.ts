/** What other features take from here. */
export {allowCamera} from './cameraPermission';
export {CardGuide} from './capture/CardGuide';
export {LiveCheckDown} from './capture/LiveCheckDown';
export {LiveTag} from './capture/LiveTag';
export {useCardFrames} from './capture/useCardFrames';
export {
  type CardScanResult,
  missingCritical,
  serverHonoursMode,
  serverReadUsable,
} from './cardRead/CardScanResult';
export {
  CHECK_DIGIT_KEYS,
  cleanName,
  EMPTY_FORM,
  type FieldOrigin,
  FRONT_KEYS,
  type FrontKey,
  formFromDevice,
  formFromServer,
  type IdFields,
  type IdForm,
  mergeServerFront,
  mergeServerNames,
  type NameCorrection,
  typeFrontField,
  typeName,
} from './cardRead/IdForm';
export {type PhoneRead, phoneReadFrom, readMrzOnPhone} from './cardRead/phoneRead';
export type {LiveFrameCheck} from './cardRead/photoChecks';
export {type PreparedPhoto, preparePhoto} from './cardRead/preparePhoto';
export {
  type AgreementCheck,
  checkFrom,
  mrzVerifiedFor,
  type ReadAgreement,
  type ReadSource,
} from './cardRead/readAgreement';
export {parseTd1} from './cardRead/readMrz';
export {registerMember, serverReadCard, uploadRegistrationPhoto} from './cardRead/registration';
export {type ScanAgreement, scanAgreementPayload} from './cardRead/scanAgreement';
export {type MrzProbeHit, type MrzProbeStatus, useMrzProbe} from './cardRead/useMrzProbe';
export {delay} from './cardRead/waiting';
export {localDate, localFieldWord, localGender, localListFields} from './fields/localWords';
export {PlaceFields} from './fields/PlaceFields';
export type {PlaceChoice} from './fields/places';
export type {LivenessResult} from './identityRecords';
export {noteIn, useKYCStore} from './kycStore';
export {type IdentityUpload, sendUpload} from './uploads/identityUploads';
export {discardSnapshot, prepareToRead} from './visionBridge';
