import {NavigationContainer} from '@react-navigation/native';
import type {ReactNode} from 'react';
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

/** The banner asks its navigation whether its page is still in front. */
const OnPage = ({children}: {children: ReactNode}) => <NavigationContainer>{children}</NavigationContainer>;

export const updates: Section = {
  UpdateBanner: {
    optional: () => (
      <OnPage>
        <UpdateBanner update={offered({})} onDismiss={() => {}} />
      </OnPage>
    ),
    required: () => (
      <OnPage>
        <UpdateBanner update={offered({updateRequired: true})} />
      </OnPage>
    ),
    'nothing known of it': () => (
      <OnPage>
        <UpdateBanner update={readUpdateInfo({updateAvailable: true})} onDismiss={() => {}} />
      </OnPage>
    ),
  },
};
