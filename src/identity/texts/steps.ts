import {addTexts, type TranslationOf} from '../../i18n';

export const en = {
  'kyc.step.personal_info.title': 'Personal details',
  'kyc.step.personal_info.description': 'Name, ID number, date of birth and county.',
  'kyc.step.document_capture.title': 'Your ID card',
  'kyc.step.document_capture.description': 'Front and back, with the camera.',
  'kyc.step.selfie_with_id.title': 'Selfie with your ID',
  'kyc.step.selfie_with_id.description': 'Your card held next to your face.',
  'kyc.step.liveness.title': 'Liveness check',
  'kyc.step.liveness.description': 'A few head moves, then three words aloud.',
  'kyc.step.biometric_attestation.title': 'Touch the sensor',
  'kyc.step.biometric_attestation.description': "One touch on this phone's fingerprint sensor.",
  'kyc.step.review_submit.title': 'Send for review',
  'kyc.step.review_submit.description': 'Checks run, then an officer decides.',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.step.personal_info.title': 'Taarifa binafsi',
  'kyc.step.personal_info.description': 'Jina, nambari ya kitambulisho, tarehe ya kuzaliwa na kaunti.',
  'kyc.step.document_capture.title': 'Kitambulisho chako',
  'kyc.step.document_capture.description': 'Mbele na nyuma, kwa kamera.',
  'kyc.step.selfie_with_id.title': 'Selfi na kitambulisho chako',
  'kyc.step.selfie_with_id.description': 'Kadi yako ikiwa kando ya uso wako.',
  'kyc.step.liveness.title': 'Ukaguzi wa uso',
  'kyc.step.liveness.description': 'Miondoko michache ya kichwa, kisha maneno matatu kwa sauti.',
  'kyc.step.biometric_attestation.title': 'Weka kidole',
  'kyc.step.biometric_attestation.description': 'Mguso mmoja kwenye kihisi cha alama ya kidole cha simu hii.',
  'kyc.step.review_submit.title': 'Tuma kwa ukaguzi',
  'kyc.step.review_submit.description': 'Ukaguzi unafanyika, kisha afisa anaamua.',
};

addTexts(en, sw);
type StepTexts = typeof en;
declare global {
  interface AllTexts extends StepTexts {}
}
