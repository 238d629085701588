import {ActionHero, BallotBoxIllustration, Pill} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const tones = ['ink', 'ok', 'warm', 'amber', 'grey', 'brand', 'signal', 'white', 'mintOnInk'] as const;

export const heroes: Section = {
  ActionHero: {
    'title alone': () => <ActionHero title="Hakuna uchaguzi ulio wazi" />,
    full: () => (
      <ActionHero
        chip="Upigaji kura uko wazi"
        tags={<Pill label="Nafasi 3" tone="white" />}
        title="Uchaguzi wa viongozi wa tawi la Nairobi Magharibi"
        line="Unafungwa leo saa 18:00 · umepigia nafasi 1 kati ya 3"
        illustration={<BallotBoxIllustration />}
        action={{label: 'Piga kura sasa', onPress: doNothing}}
        secondary={{label: 'Soma kuhusu wagombea', onPress: doNothing}}
        note="Kura yako ni siri. Hakuna anayeweza kuiona."
      />
    ),
    busy: () => (
      <ActionHero
        title="Thibitisha ni wewe"
        action={{label: 'Anza', icon: null, loading: true, onPress: doNothing}}
      />
    ),
  },
  Pill: {
    ...Object.fromEntries(
      tones.map(tone => [
        tone,
        (onInk: boolean) =>
          (onInk || tone !== 'mintOnInk') && <Pill tone={tone} dot icon="clock" label="Inasubiri" />,
      ]),
    ),
    long: () => <Pill dot label="Inasubiri uamuzi wa bodi ya uchaguzi ya chama katika kaunti ya Nairobi" />,
  },
};
