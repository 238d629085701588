import {View} from 'react-native';
import {type TextKey, useT} from '../../../i18n';
import {color, LiveStatus} from '../../../ui';
import '../../texts/cardDetails';
import type {CardCheck, ReadSource} from './compareReads';

interface CheckStatusLineProps {
  check: CardCheck;
  readSource: ReadSource;
  onInk?: boolean;
}

type Look = 'good' | 'warning' | 'quiet';

function lineFor({status, serverMrzValid}: CardCheck): [TextKey, Look] | null {
  switch (status) {
    case 'idle':
      return null;
    case 'running':
      return ['auth.check.running', 'good'];
    case 'agreed':
      return ['auth.check.agreed', 'good'];
    case 'mismatch':
      return ['auth.check.mismatch', 'warning'];
    case 'not_compared':
      return serverMrzValid === false
        ? ['auth.check.noCodeLines', 'warning']
        : ['auth.check.nothingToCompare', 'quiet'];
    case 'failed':
      return ['auth.check.failed', 'quiet'];
  }
}

/** Shows whether the server has confirmed what the phone has read. */
export function CheckStatusLine({check, readSource, onInk = true}: CheckStatusLineProps) {
  const {t} = useT();
  const line = readSource === 'device' ? lineFor(check) : null;
  if (!line) return null;
  const [label, look] = line;
  const muted = onInk ? color.onInk64 : color.ink3;
  const colours = {
    good: {dot: onInk ? color.mint : color.brand},
    warning: {dot: color.signal, color: onInk ? color.white : color.ink},
    quiet: {dot: muted, color: muted},
  }[look];
  return (
    <View accessibilityLiveRegion="polite">
      <LiveStatus label={t(label)} onInk={onInk} {...colours} />
    </View>
  );
}
