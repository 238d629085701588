import {View} from 'react-native';
import {
  BrandLockup,
  Button,
  color,
  IconButton,
  Screen,
  Sheet,
  StepChip,
  Stepper,
  TopBar,
  Txt,
} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const LONG = 'Uchaguzi wa viongozi wa tawi la Nairobi Magharibi';
const SUBTITLE = 'Bodi ya uchaguzi imefungua kura hadi saa kumi na mbili jioni';
const STEPS = ['Kitambulisho', 'Simu', 'Maelezo', 'Akaunti'];

export const bars: Section = {
  TopBar: {
    'of a tab': () => <TopBar title="Chaguzi" bell={{onPress: doNothing, unread: 3}} />,
    'of a tab, long': () => (
      <TopBar title={LONG} subtitle={SUBTITLE} bell={{onPress: doNothing, unread: 120, badge: true}} />
    ),
    pushed: () => <TopBar title={LONG} subtitle={SUBTITLE} onBack={doNothing} />,
    'with a step': () => (
      <TopBar title="Picha ya kitambulisho" onBack={doNothing} step={{current: 2, total: 6}} />
    ),
    'with a step and its name': () => (
      <TopBar title="Kitambulisho" onBack={doNothing} step={{current: 2, total: 6, suffix: 'nyuma'}} />
    ),
    'with more': () => (
      <TopBar
        title="Mazungumzo"
        onBack={doNothing}
        right={<IconButton icon="search" accessibilityLabel="Tafuta" onPress={doNothing} />}
        below={<StepChip current={1} total={3} style={{alignSelf: 'flex-start'}} />}
      />
    ),
  },
  StepChip: {
    plain: () => <StepChip current={2} total={6} style={{alignSelf: 'flex-start'}} />,
    'with a name': () => <StepChip current={2} total={6} suffix="mbele" style={{alignSelf: 'flex-start'}} />,
  },
  Stepper: {
    first: () => <Stepper steps={STEPS} current={0} />,
    third: () => <Stepper steps={STEPS} current={2} />,
    done: () => <Stepper steps={STEPS} current={4} />,
  },
  BrandLockup: {
    usual: onInk => <BrandLockup word={onInk ? color.white : color.ink} />,
    large: onInk => <BrandLockup height={48} word={onInk ? color.white : color.ink} />,
  },
  Screen: {
    'fog on a sheet': () => (
      <View style={{height: 360}}>
        <Screen
          manageStatusBar={false}
          header={<TopBar title={LONG} onBack={doNothing} />}
          footer={<Button title="Endelea" onPress={doNothing} />}
        >
          {Array.from({length: 9}, (_, line) => `Mstari wa ${line + 1}`).map(line => (
            <Txt key={line}>{line}</Txt>
          ))}
        </Screen>
      </View>
    ),
    'white without a sheet': () => (
      <View style={{height: 200}}>
        <Screen manageStatusBar={false} tone="white" sheet={false} header={<TopBar title="Msaada" />}>
          <Txt>{SUBTITLE}</Txt>
        </Screen>
      </View>
    ),
    ink: () => (
      <View style={{height: 200}}>
        <Screen manageStatusBar={false} tone="ink" header={<TopBar title="Ingia" />}>
          <Txt color={color.white}>{SUBTITLE}</Txt>
        </Screen>
      </View>
    ),
  },
  Sheet: {
    white: () => (
      <View style={{height: 80, backgroundColor: color.ink}}>
        <Sheet tone="white" style={{padding: 16}}>
          <Txt>{SUBTITLE}</Txt>
        </Sheet>
      </View>
    ),
  },
};
