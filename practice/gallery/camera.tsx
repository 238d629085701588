import type {ReactNode} from 'react';
import {View} from 'react-native';
import {
  AutoRing,
  CameraLayout,
  CameraTopBar,
  CardFrame,
  FaceOval,
  LiveChip,
  SegmentSwitch,
  StepSegments,
} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const LONG = 'Weka upande wa nyuma wa kitambulisho ndani ya fremu';
const sides = [
  {key: 'front', label: 'Mbele', done: true},
  {key: 'back', label: 'Nyuma', done: false},
];
const chipTones = ['dark', 'ok', 'rec', 'white', 'mint', 'hint'] as const;

/** In the app, the guides lie over the camera's preview. The grey shows what they dim. */
const preview = (height: number, guides: ReactNode) => (
  <View style={{height, backgroundColor: '#7A8794'}}>{guides}</View>
);

export const camera: Section = {
  CameraLayout: {
    'card, back': () => (
      <View style={{height: 720}}>
        <CameraLayout
          title="Picha ya kitambulisho"
          step={{current: 2}}
          onLeft={doNothing}
          onHelp={doNothing}
          flashOff
          bottom={
            <View style={{alignItems: 'center', gap: 16, paddingTop: 16}}>
              <SegmentSwitch options={sides} value="back" onChange={doNothing} />
              <AutoRing progress={0.6} />
            </View>
          }
        >
          {preview(400, <CardFrame found mrz label="Kadi imeonekana" />)}
        </CameraLayout>
      </View>
    ),
  },
  CameraTopBar: {
    back: () => <CameraTopBar title={LONG} left="back" onLeft={doNothing} />,
    'with help': () => <CameraTopBar title="Picha yako" step={{current: 3, total: 4}} onHelp={doNothing} />,
  },
  StepSegments: {
    '3 of 6': onInk => onInk && <StepSegments current={3} />,
  },
  CardFrame: {
    searching: () => preview(360, <CardFrame label={LONG} />),
  },
  FaceOval: {
    searching: () => preview(420, <FaceOval label="Sogea karibu" />),
    found: () => preview(420, <FaceOval found label="Uso umeonekana" />),
  },
  LiveChip: {
    ...Object.fromEntries(
      chipTones.map(tone => [
        tone,
        (onInk: boolean) => (onInk || tone !== 'mint') && <LiveChip tone={tone} label="Moja kwa moja" />,
      ]),
    ),
    passed: () => <LiveChip passed label="Mwanga" />,
    'size m, with an icon': () => <LiveChip size="m" icon="mic" tone="hint" label="Sema nambari hizi" />,
  },
  AutoRing: {
    waiting: onInk => onInk && <AutoRing progress={0} />,
    'counting down': onInk => onInk && <AutoRing progress={0.5} label="3" />,
  },
  SegmentSwitch: {
    usual: onInk => onInk && <SegmentSwitch options={sides} value="front" onChange={doNothing} />,
    'shown only': onInk => onInk && <SegmentSwitch options={sides} value="back" />,
  },
};
