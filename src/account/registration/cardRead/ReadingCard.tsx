import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {useDateNow} from '../../../core/useClock';
import {type TextKey, type Translate, useT} from '../../../i18n';
import {Card, color, Eyebrow, LiveStatus, space, Txt} from '../../../ui';
import '../../texts/idScan';
import type {ReadPhase} from './IdCardReader';

const onPhone = {title: 'auth.reading.title', body: 'auth.reading.phoneBody'} as const;
const TEXTS = {
  preparing: {...onPhone, status: 'auth.reading.preparingStatus'},
  phone: {...onPhone, status: 'auth.reading.phoneStatus'},
  'server-fast': {
    title: 'auth.reading.serverTitle',
    body: 'auth.reading.serverBody',
    status: 'auth.reading.serverStatus',
  },
  'server-full': {
    title: 'auth.reading.fullTitle',
    body: 'auth.reading.fullBody',
    status: 'auth.reading.fullStatus',
  },
} as const satisfies Record<string, Record<'title' | 'body' | 'status', TextKey>>;

const SLOW_FROM_SECONDS = 8;

export const readingTitle = (phase: ReadPhase, t: Translate) =>
  t(phase === 'idle' ? 'auth.reading.title' : TEXTS[phase].title);
export const readingBody = (phase: ReadPhase, t: Translate) => (phase === 'idle' ? '' : t(TEXTS[phase].body));

/**
 * Shown while the card is being read. Says whether the phone or the server reads it, and how long the server has taken.
 */
export function ReadingCard({phase, since}: {phase: ReadPhase; since: number}) {
  const {t} = useT();
  const now = useDateNow(true);
  if (phase === 'idle') return null;

  const seconds = Math.max(0, Math.floor((now - since) / 1000));
  const isOnServer = phase === 'server-fast' || phase === 'server-full';
  const isSlow = isOnServer && seconds >= SLOW_FROM_SECONDS;
  const note = isSlow
    ? 'auth.reading.slow'
    : isOnServer
      ? 'auth.reading.serverNote'
      : 'auth.reading.phoneNote';
  return (
    <Card style={styles.card}>
      <ActivityIndicator aria-hidden size="large" color={color.brandDeep} />
      <LiveStatus label={t(TEXTS[phase].status) + (isOnServer && seconds > 0 ? ` · ${seconds} s` : '')} />
      <View accessibilityLiveRegion={isSlow ? 'polite' : 'none'}>
        <Txt variant="bodyS" align="center" color={color.ink2}>
          {t(note)}
        </Txt>
      </View>
      {isOnServer && <Eyebrow>{t('auth.reading.sent')}</Eyebrow>}
    </Card>
  );
}

const styles = StyleSheet.create({card: {alignItems: 'center', gap: space.m, paddingVertical: space.xxl}});
