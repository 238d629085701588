import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  // Names of the uploads.
  'kyc.gate.front': 'The front of your ID card',
  'kyc.doc.backLabel': 'The back of your ID card',
  'liveness.selfie.upload': 'Your selfie with your ID',
  'liveness.upload.recording': 'Your liveness recording',
  'liveness.upload.result': 'Your liveness result',
  'liveness.fp.upload': 'Fingerprint step record',
  'kyc.up.docStep': 'ID card step record',
  'kyc.up.selfieStep': 'Selfie step record',

  // How far an upload has come.
  'kyc.line.notSent': 'Not sent yet: {what}. Tap to try again.',
  'kyc.line.and': '{list} and {last}',
  'kyc.line.sending': 'Sending in the background · {sent} of {total} sent',
  'kyc.line.allSent': 'All {total} sent to Quillmere',
  'kyc.up.sent': 'Sent to Quillmere',
  'kyc.gate.personal': 'Your personal details',
  'kyc.gate.idPhotos': 'Photos of your ID card',
  'kyc.gate.selfie': 'Your selfie with your ID',
  'kyc.gate.liveness': 'Your liveness recording',
  'kyc.up.sendingTry': 'Sending · try {n} of {max}',
  'kyc.up.waiting': 'Waiting its turn',
  'kyc.up.retrying': 'The connection dropped. Trying again in {s} s',
  'kyc.up.notSentWhy': 'Not sent: {error}',
  'kyc.up.notSent': 'Not sent.',
  'kyc.up.listTitle': 'SENDING FROM THIS PHONE',
  'kyc.up.countSent': '{sent} of {total} sent',
  'kyc.up.redo': 'Redo',
  'kyc.up.retryOne': 'Retry the upload',
  'kyc.up.retryMany': 'Retry {count} uploads',
  'kyc.redoWhat': 'Redo: {what}',
  'kyc.up.gone': 'The photo is no longer on this phone. Take it again.',
  'kyc.up.tooLate': 'The app closed before this was sent. Do the step again.',
} as const;

const sw: TranslationOf<typeof en> = {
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
  'kyc.gate.personal': 'Fomu ya taarifa zako binafsi',
  'kyc.gate.idPhotos': 'Picha za kitambulisho chako',
  'kyc.gate.selfie': 'Selfi yako na kitambulisho',
  'kyc.gate.liveness': 'Rekodi yako ya ukaguzi wa uso',
  'kyc.up.sendingTry': 'Inatuma · jaribio {n} kati ya {max}',
  'kyc.up.waiting': 'Inasubiri zamu yake',
  'kyc.up.retrying': 'Mtandao ulikatika. Itajaribu tena baada ya sekunde {s}',
  'kyc.up.notSentWhy': 'Haijatumwa: {error}',
  'kyc.up.notSent': 'Haijatumwa.',
  'kyc.up.listTitle': 'INATUMWA KUTOKA SIMU HII',
  'kyc.up.countSent': '{sent} kati ya {total} zimetumwa',
  'kyc.up.redo': 'Rudia',
  'kyc.up.retryOne': 'Jaribu kutuma tena',
  'kyc.up.retryMany': 'Jaribu kutuma {count} tena',
  'kyc.redoWhat': 'Rudia: {what}',
  'kyc.up.gone': 'Picha haiko tena kwenye simu hii. Ipige tena.',
  'kyc.up.tooLate': 'Programu ilifungwa kabla hii haijatumwa. Fanya hatua hii tena.',
};

addTexts(en, sw);
type UploadTexts = typeof en;
declare global {
  interface AllTexts extends UploadTexts {}
}
