import {addTexts, type TranslationOf} from '../../../i18n';

const en = {
  'agent.cam.failed': 'The camera did not take the photo. Try again.',
  'agent.cam.needed': 'Camera needed',
  'agent.cam.neededForm': 'Allow the camera to photograph the form.',
  'agent.cam.allow': 'Allow camera',
  'agent.cam.retake': 'Retake',
  'agent.cam.looksGood': 'Looks good',
  'agent.cam.checkNumbers': 'Check every number is in the photo.',
  'agent.cam.sendAnyway': 'Send anyway',
  'agent.cam.photoOf': 'Photo of form\u00a0{form}',
  'agent.cam.fitForm': 'Fit the whole form in the frame.',
  'agent.cam.noCamera': 'No camera on this phone.',
  'agent.media.noPhoto': 'No photo. Try again.',
  'agent.media.noVideo': 'No video. Try again.',
  'agent.media.neededBody': 'Allow the camera to add a photo or video.',
  'agent.media.photo': 'Photo',
  'agent.media.video': 'Video',
  'agent.media.recording': 'Recording {s}s',
  'agent.media.upTo': 'Up to {s} seconds, no sound',
  'agent.media.show': 'Show what happened.',
  'agent.media.stop': 'Stop',
  'agent.media.record': 'Record',
} as const;

const sw: TranslationOf<typeof en> = {
  'agent.cam.failed': 'Kamera haikupiga picha. Jaribu tena.',
  'agent.cam.needed': 'Kamera inahitajika',
  'agent.cam.neededForm': 'Ruhusu kamera ili upige picha ya fomu.',
  'agent.cam.allow': 'Ruhusu kamera',
  'agent.cam.retake': 'Piga tena',
  'agent.cam.looksGood': 'Iko sawa',
  'agent.cam.checkNumbers': 'Hakikisha kila nambari iko kwenye picha.',
  'agent.cam.sendAnyway': 'Tuma hivyo hivyo',
  'agent.cam.photoOf': 'Picha ya fomu\u00a0{form}',
  'agent.cam.fitForm': 'Fomu nzima iingie kwenye fremu.',
  'agent.cam.noCamera': 'Simu hii haina kamera.',
  'agent.media.noPhoto': 'Hakuna picha. Jaribu tena.',
  'agent.media.noVideo': 'Hakuna video. Jaribu tena.',
  'agent.media.neededBody': 'Ruhusu kamera ili uongeze picha au video.',
  'agent.media.photo': 'Picha',
  'agent.media.video': 'Video',
  'agent.media.recording': 'Inarekodi sekunde {s}',
  'agent.media.upTo': 'Hadi sekunde {s}, bila sauti',
  'agent.media.show': 'Onyesha kilichotokea.',
  'agent.media.stop': 'Simamisha',
  'agent.media.record': 'Rekodi',
};

addTexts(en, sw);
type CameraTexts = typeof en;
declare global {
  interface AllTexts extends CameraTexts {}
}
