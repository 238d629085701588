import {addTexts, type TextsLike} from '../../i18n';

const en = {
  // What is being sent.
  'kyc.gate.front': 'The front of your ID card',
  'kyc.doc.backLabel': 'The back of your ID card',
  'liveness.selfie.upload': 'Your selfie with your ID',
  'liveness.upload.recording': 'Your liveness recording',
  'liveness.upload.result': 'Your liveness result',
  'liveness.fp.upload': 'Fingerprint step record',

  // How far it has come.
  'kyc.line.notSent': 'Not sent yet: {what}. Tap to try again.',
  'kyc.line.and': '{list} and {last}',
  'kyc.line.sending': 'Sending in the background · {sent} of {total} sent',
  'kyc.line.allSent': 'All {total} sent to Quillmere',
  'kyc.up.sent': 'Sent to Quillmere',
} as const;

const sw: TextsLike<typeof en> = {
  'kyc.gate.front': 'Mbele ya kitambulisho chako',
  'kyc.doc.backLabel': 'Nyuma ya kitambulisho chako',
  'liveness.selfie.upload': 'Selfi yako na kitambulisho',
  'liveness.upload.recording': 'Rekodi yako ya ukaguzi wa uso',
  'liveness.upload.result': 'Matokeo yako ya ukaguzi wa uso',
  'liveness.fp.upload': 'Rekodi ya hatua ya alama ya kidole',

  'kyc.line.notSent': 'Bado haijatumwa: {what}. Bonyeza ili ujaribu tena.',
  'kyc.line.and': '{list} na {last}',
  'kyc.line.sending': 'Inatuma chinichini · {sent} kati ya {total} zimetumwa',
  'kyc.line.allSent': 'Zote {total} zimetumwa Quillmere',
  'kyc.up.sent': 'Imetumwa Quillmere',
};

addTexts(en, sw);
type UploadTexts = typeof en;
declare global {
  interface AllTexts extends UploadTexts {}
}
