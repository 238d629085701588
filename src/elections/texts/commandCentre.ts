import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'elections.cc.title': 'Command centre',
  'elections.cc.readOnly': '{title} · read-only',
  'elections.cc.live': 'Live',
  'elections.cc.refresh': 'Refresh',
  'elections.cc.loadingA11y': 'Loading the command centre',
  'elections.cc.loading': 'Loading the command centre…',
  'elections.cc.loadFailed': "Couldn't load the command centre",
  'elections.cc.pageFailed': 'Failed to load page',
  'elections.cc.serverError': 'Server error ({code})',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.cc.title': 'Kituo cha uongozi',
  'elections.cc.readOnly': '{title} · kusoma tu',
  'elections.cc.live': 'Sasa',
  'elections.cc.refresh': 'Onyesha upya',
  'elections.cc.loadingA11y': 'Kituo cha uongozi kinapakia',
  'elections.cc.loading': 'Kituo cha uongozi kinapakia…',
  'elections.cc.loadFailed': 'Kituo cha uongozi hakikupakia',
  'elections.cc.pageFailed': 'Ukurasa haukupakia',
  'elections.cc.serverError': 'Hitilafu ya seva ({code})',
};

addTexts(en, sw);
type CommandCentreTexts = typeof en;
declare global {
  interface AllTexts extends CommandCentreTexts {}
}
