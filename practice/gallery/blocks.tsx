import {
  Callout,
  Chip,
  DetailRow,
  EmptyState,
  FailedState,
  KeyValue,
  LiveStatus,
  ProgressBar,
  ProgressRing,
  QrCode,
  SectionHeader,
  Skeleton,
  SkeletonCard,
} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const LONG = 'Piga picha ya pande zote mbili za kitambulisho mahali penye mwanga wa kutosha';
const link = {label: 'Ona zote', onPress: doNothing};
const rows = [
  {label: 'Jina kamili', value: 'Wanjiru Achieng Kiplagat-Mwangi'},
  {label: 'Nambari ya kitambulisho', value: '23456789', mono: true},
  {label: 'Hali', value: <Chip tone="ok" label="Imethibitishwa" />},
];

export const blocks: Section = {
  Callout: {
    mint: () => <Callout>{LONG}</Callout>,
    signal: () => <Callout tone="signal">{LONG}</Callout>,
    line: onInk => !onInk && <Callout tone="line">{LONG}</Callout>,
  },
  DetailRow: {
    usual: onInk => <DetailRow label="Tarehe ya kuzaliwa" value="12 Juni 1984" divider onInk={onInk} />,
    long: onInk => <DetailRow label="Jina kwenye kitambulisho" value={rows[0]?.value} onInk={onInk} />,
    code: onInk => <DetailRow label="Nambari" value="23456789" mono onInk={onInk} />,
    piece: onInk => <DetailRow label="Hali" value={rows[2]?.value} onInk={onInk} />,
  },
  QrCode: {usual: () => <QrCode value="QMSTATION:ABCD2345" accessibilityLabel="Msimbo wa kituo" />},
  KeyValue: {usual: onInk => <KeyValue rows={rows} onInk={onInk} />},
  LiveStatus: {
    usual: onInk => <LiveStatus label="Inasoma msimbo wa kadi" onInk={onInk} />,
    long: onInk => <LiveStatus label={LONG} onInk={onInk} />,
  },
  ProgressBar: {
    '46 %': onInk => <ProgressBar value={0.456} onInk={onInk} accessibilityLabel="Imepakiwa" />,
    'over full': onInk => <ProgressBar value={1.7} onInk={onInk} accessibilityLabel="Imepakiwa" />,
  },
  ProgressRing: {
    '33 %': onInk => <ProgressRing value={0.333} onInk={onInk} accessibilityLabel="Zilizochangwa" />,
    'large, full': onInk => (
      <ProgressRing value={1.4} size={120} stroke={10} onInk={onInk} accessibilityLabel="Zilizochangwa" />
    ),
  },
  SectionHeader: {
    eyebrow: onInk => <SectionHeader title="Chaguzi zijazo" note="3" link={link} onInk={onInk} />,
    title: onInk => (
      <SectionHeader variant="title" title="Nafasi zinazogombewa katika tawi" link={link} onInk={onInk} />
    ),
    display: onInk => <SectionHeader variant="display" title="Matokeo" note="Leo" onInk={onInk} />,
  },
  Skeleton: {usual: onInk => <Skeleton onInk={onInk} />},
  SkeletonCard: {usual: onInk => <SkeletonCard onInk={onInk} />},
  EmptyState: {
    usual: onInk => (
      <EmptyState
        title="Bado huna risiti"
        body="Ukipiga kura, msimbo wa risiti yako utaonekana hapa."
        actionLabel="Ona chaguzi"
        onAction={doNothing}
        onInk={onInk}
      />
    ),
    bare: onInk => <EmptyState bare icon="chat" title="Hakuna ujumbe" onInk={onInk} />,
  },
  FailedState: {
    usual: onInk => <FailedState onRetry={doNothing} onInk={onInk} />,
    trying: onInk => <FailedState retrying onRetry={doNothing} onInk={onInk} />,
  },
};
