import {StyleSheet, View} from 'react-native';
import {type TextKey, useT} from '../../../i18n';
import {cardAdvice, type LiveFrameCheck, type MrzProbeStatus, spokenCheckResult} from '../../../identity';
import {Chip, LiveStatus, space} from '../../../ui';
import type {CardScan} from './useCardScan';
import '../../texts/idScan';
import '../../texts/registration';

const isInView = (status: MrzProbeStatus) => status === 'found' || status === 'read';

interface LiveChecksProps {
  frameCheck: LiveFrameCheck;
  /** `off` while the front is photographed, and on phones that can't read text. */
  probeStatus: MrzProbeStatus;
}

/** Shows which checks a photo taken now would pass. */
export function LiveChecks({frameCheck, probeStatus}: LiveChecksProps) {
  const {t} = useT();
  const checks: [TextKey, boolean][] = [
    ['auth.reg.chk.card', frameCheck.document_detected],
    ['auth.reg.chk.edges', frameCheck.edges_visible],
    ['auth.reg.chk.text', frameCheck.text_readable],
    ['auth.reg.chk.glare', !frameCheck.glare_detected],
    ['auth.reg.chk.screen', !frameCheck.moire_detected],
  ];
  if (probeStatus !== 'off') checks.push(['auth.reg.chk.codeLines', isInView(probeStatus)]);
  return (
    <View role="group" accessibilityLabel={t('auth.reg.liveChecks')} style={styles.chips}>
      {checks.map(([label, hasPassed]) => (
        <Chip
          key={label}
          label={t(label)}
          accessibilityLabel={spokenCheckResult(t(label), hasPassed, t)}
          tone={hasPassed ? 'ok' : 'outline'}
          icon={hasPassed ? 'check' : undefined}
        />
      ))}
    </View>
  );
}

/** Says in one line what the camera is waiting for. */
export function LiveLine({scan}: {scan: CardScan}) {
  const {t, lang} = useT();
  const {side, isCapturing, probeStatus} = scan;
  const instruction = t(side === 'front' ? 'auth.reg.positionFront' : 'auth.reg.alignBack');
  const line = isCapturing
    ? t('auth.reg.holdCapturing')
    : probeStatus === 'found'
      ? t('auth.reg.codeLinesFound')
      : (cardAdvice(scan, t, lang) ?? instruction);
  return <LiveStatus label={line} />;
}

const styles = StyleSheet.create({chips: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s}});
