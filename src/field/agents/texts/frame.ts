import {addTexts, type TranslationOf} from '../../../i18n';

const en = {
  'agent.mode': 'Agent mode',
  'agent.sendAgain': 'Send again',
  'agent.err.unreachable': 'Could not reach Quillmere. Try again.',
  'agent.ui.subtitle': '{name} · Agent',
  'agent.ui.noSignalYet': 'No signal yet. It sends by itself.',
  'agent.ui.readAs': 'Read as {n}',
  'agent.ui.votesA11y': '{label} votes',
  'agent.ui.takePhoto': 'Take photo',
  'agent.pad.clear': 'Clear',
  'agent.entry.partyAgents': 'Party agents',
  'agent.entry.yourApplication': 'Your application',
  'agent.entry.apply': 'Apply to be an agent',
  'agent.entry.applySub': 'Watch a station on voting day',
  'agent.entry.tile': 'Agent',
  'agent.entry.tileNewPost': 'Agent mode, a new post to accept',
  'agent.postName.stationMain': 'Station agent',
  'agent.postName.stationRelief': 'Relief agent',
  'agent.postName.wardSupervisor': 'Ward supervisor',
  'agent.postName.constCoordinator': 'Constituency coordinator',
  'agent.postName.countyCoordinator': 'County coordinator',
  'agent.postName.constTally': 'Constituency tally agent',
  'agent.postName.countyTally': 'County tally agent',
} as const;

const sw: TranslationOf<typeof en> = {
  'agent.mode': 'Kazi ya wakala',
  'agent.sendAgain': 'Tuma tena',
  'agent.err.unreachable': 'Imeshindwa kufikia Quillmere. Jaribu tena.',
  'agent.ui.subtitle': '{name} · Wakala',
  'agent.ui.noSignalYet': 'Bado hakuna mtandao. Itajituma yenyewe.',
  'agent.ui.readAs': 'Imesomwa kama {n}',
  'agent.ui.votesA11y': '{label}, kura',
  'agent.ui.takePhoto': 'Piga picha',
  'agent.pad.clear': 'Futa yote',
  'agent.entry.partyAgents': 'Mawakala wa chama',
  'agent.entry.yourApplication': 'Ombi lako',
  'agent.entry.apply': 'Omba kuwa wakala',
  'agent.entry.applySub': 'Linda kura kituoni siku ya uchaguzi',
  'agent.entry.tile': 'Wakala',
  'agent.entry.tileNewPost': 'Kazi ya wakala, una kituo kipya cha kukubali',
  'agent.postName.stationMain': 'Wakala wa kituo',
  'agent.postName.stationRelief': 'Wakala wa zamu',
  'agent.postName.wardSupervisor': 'Msimamizi wa wadi',
  'agent.postName.constCoordinator': 'Mratibu wa eneo bunge',
  'agent.postName.countyCoordinator': 'Mratibu wa kaunti',
  'agent.postName.constTally': 'Wakala wa ujumlishaji, eneo bunge',
  'agent.postName.countyTally': 'Wakala wa ujumlishaji, kaunti',
};

addTexts(en, sw);
type FrameTexts = typeof en;
declare global {
  interface AllTexts extends FrameTexts {}
}
