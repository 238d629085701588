import {UpdateBanner} from '../../src/core/update/UpdateBanner';
import {readUpdateInfo} from '../../src/core/update/updateInfo';
import type {Section} from './Examples';

const notes = `- Mpya: risiti za kura zinaweza kushirikiwa
- Fixed: kuingia kwenye simu za zamani
- Added: orodha ya matukio ya tawi lako
- Programu inafunguka haraka zaidi
- Better: ramani`;
const offered = (changes: object) =>
  readUpdateInfo({
    updateAvailable: true,
    latestVersionName: '2.1.0',
    latestVersionCode: 2100,
    downloadUrl: 'https://quillmere.example/app',
    sizeBytes: 31_457_280,
    releaseNotes: notes,
    ...changes,
  });

export const updates: Section = {
  UpdateBanner: {
    optional: () => <UpdateBanner update={offered({})} onDismiss={() => {}} />,
    required: () => <UpdateBanner update={offered({updateRequired: true})} />,
    'nothing known of it': () => (
      <UpdateBanner update={readUpdateInfo({updateAvailable: true})} onDismiss={() => {}} />
    ),
  },
};
