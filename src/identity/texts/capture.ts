import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'kyc.ui.takeAnew':
    'Photograph both sides again by daylight, away from lamps, with the card lying flat. If it still cannot be read, ask an officer of your organisation for help.',
  'kyc.ui.takeAnewAction': 'Photograph both sides again',
  'kyc.doc.live.position': 'Position your ID card within the frame',
  'kyc.doc.live.align': 'Align the code lines within the frame',
  'kyc.doc.live.showFront': 'Show the front. Photo in a few seconds',
  'kyc.doc.live.showBack': 'Show the back. Photo in a few seconds',
  'kyc.doc.live.screen': 'Use the card itself, not a screen',
  'kyc.doc.live.glare': 'Turn the card away from the light',
  'kyc.doc.live.edges': 'Show all four edges of the card',
  'kyc.doc.live.sharp': 'Move until the text is sharp',
  'kyc.doc.live.hold': 'Hold still',
  'kyc.ui.notYet': '{check}: not yet',
  'kyc.ui.frontTaken': 'The front is photographed.',
  'kyc.ui.backTaken': 'The back is photographed.',
  'kyc.ui.turnOver': 'The front is photographed. Now turn the card. The back follows in {n} seconds.',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.ui.takeAnew':
    'Piga picha za pande zote mbili tena kwa mwanga wa mchana, mbali na taa, kadi ikiwa imelala. Ikiwa bado haisomeki, omba msaada kwa afisa wa shirika lako.',
  'kyc.ui.takeAnewAction': 'Piga picha pande zote mbili tena',
  'kyc.doc.live.position': 'Weka kitambulisho kwenye fremu',
  'kyc.doc.live.align': 'Weka msimbo ndani ya fremu',
  'kyc.doc.live.showFront': 'Onyesha upande wa mbele. Subiri picha',
  'kyc.doc.live.showBack': 'Onyesha upande wa nyuma. Subiri picha',
  'kyc.doc.live.screen': 'Tumia kadi yenyewe, si skrini',
  'kyc.doc.live.glare': 'Geuza kadi, mwanga unaakisi',
  'kyc.doc.live.edges': 'Onyesha pembe zote nne za kadi',
  'kyc.doc.live.sharp': 'Sogea hadi maandishi yawe wazi',
  'kyc.doc.live.hold': 'Tulia',
  'kyc.ui.notYet': '{check}: bado',
  'kyc.ui.frontTaken': 'Upande wa mbele umepigwa picha.',
  'kyc.ui.backTaken': 'Upande wa nyuma umepigwa picha.',
  'kyc.ui.turnOver':
    'Upande wa mbele umepigwa picha. Geuza kadi yako. Upande wa nyuma utapigwa picha baada ya sekunde {n}.',
};

addTexts(en, sw);
type CaptureTexts = typeof en;
declare global {
  interface AllTexts extends CaptureTexts {}
}
