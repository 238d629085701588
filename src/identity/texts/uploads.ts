import {addTexts, type TextsLike} from '../../i18n';

const en = {
  // What is being sent.
  'kyc.gate.front': 'The front of your ID card',
  'kyc.doc.backLabel': 'The back of your ID card',
  'liveness.selfie.upload': 'Your selfie with your ID',
  'liveness.upload.recording': 'Your liveness recording',
  'liveness.upload.result': 'Your liveness result',
  'liveness.fp.upload': 'Fingerprint step record',
  'kyc.up.docStep': 'ID card step record',
  'kyc.up.selfieStep': 'Selfie step record',

  // How far it has come.
  'kyc.line.notSent': 'Not sent yet: {what}. Tap to try again.',
  'kyc.line.and': '{list} and {last}',
  'kyc.line.sending': 'Sending in the background · {sent} of {total} sent',
  'kyc.line.allSent': 'All {total} sent to Quillmere',
  'kyc.up.sent': 'Sent to Quillmere',
  'kyc.up.gone': 'The photo is no longer on this phone. Take it again.',
  'kyc.up.tooLate': 'The app closed before this was sent. Do the step again.',
} as const;

const sw: TextsLike<typeof en> = {
  'kyc.gate.front': 'Mbele ya kitambulisho chako',
  'kyc.doc.backLabel': 'Nyuma ya kitambulisho chako',
  'liveness.selfie.upload': 'Selfi yako na kitambulisho',
  'liveness.upload.recording': 'Rekodi yako ya ukaguzi wa uso',
  'liveness.upload.result': 'Matokeo yako ya ukaguzi wa uso',
  'liveness.fp.upload': 'Rekodi ya hatua ya alama ya kidole',
  'kyc.up.docStep': 'Rekodi ya hatua ya kitambulisho',
  'kyc.up.selfieStep': 'Rekodi ya hatua ya selfi',

  'kyc.line.notSent': 'Bado haijatumwa: {what}. Bonyeza ili ujaribu tena.',
  'kyc.line.and': '{list} na {last}',
  'kyc.line.sending': 'Inatuma chinichini · {sent} kati ya {total} zimetumwa',
  'kyc.line.allSent': 'Zote {total} zimetumwa Quillmere',
  'kyc.up.sent': 'Imetumwa Quillmere',
  'kyc.up.gone': 'Picha haiko tena kwenye simu hii. Ipige tena.',
  'kyc.up.tooLate': 'Programu ilifungwa kabla hii haijatumwa. Fanya hatua hii tena.',
};

addTexts(en, sw);
type UploadTexts = typeof en;
declare global {
  interface AllTexts extends UploadTexts {}
}
