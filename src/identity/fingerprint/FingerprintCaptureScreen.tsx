import {useNavigation} from '@react-navigation/native';
import {Alert, Pressable, StyleSheet, Text, View} from 'react-native';
import type {HelpTexts} from '../../core/camera/InfoSheet';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {type TextKey, useT} from '../../i18n';
import {fmtDateTime} from '../../i18n/dates';
import {ActionButton, color, Icon, type IconName, space, Txt, type, useShortWindow} from '../../ui';
import {InkHeading, InkPage} from '../kit/InkPage';
import {stepCounter} from '../kit/stepLabels';
import {eyebrow12, MIN_TOUCH_SIZE} from '../kit/styles';
import {FingerprintIllustration} from './FingerprintIllustration';
import '../texts/fingerprint';
import {uploadKey} from '../uploads/uploadQueue';
import {useUploads} from '../uploads/useUploads';
import {SetupDotsRow} from './SetupDotsRow';
import {fallbackOffer, type SetupState, setupDots, type Unavailable} from './setupRules';
import {useFingerprintSetup} from './useFingerprintSetup';

const TITLES: Record<Exclude<SetupState, 'unavailable'>, TextKey> = {
  checking: 'liveness.fp.title.checking',
  ready: 'liveness.fp.title.ready',
  preparing: 'liveness.fp.title.preparing',
  touch: 'liveness.fp.title.touch',
  confirming: 'liveness.fp.title.confirming',
  done: 'liveness.fp.title.done',
  failed: 'liveness.fp.title.failed',
};

const UNAVAILABLE = {
  no_module: 'module',
  no_sensor: 'sensor',
  no_fingerprints: 'fingers',
  security_update: 'update',
} as const satisfies Record<Unavailable, string>;

const HELP: HelpTexts = {
  title: 'liveness.fp.how.title',
  rows: [
    {icon: 'phone', strong: 'liveness.fp.lock', text: 'liveness.fp.how.key.text'},
    {icon: 'user', strong: 'liveness.fp.how.record.strong', text: 'liveness.fp.how.record.text'},
    {icon: 'user-check', strong: 'liveness.fp.how.officer.strong', text: 'liveness.fp.how.officer.text'},
  ],
};

type Setup = ReturnType<typeof useFingerprintSetup>;

/**
 * Step 5: one touch proves that the phone's owner is present. Without a sensor, an officer confirms the member instead.
 */
export function FingerprintCaptureScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const setup = useFingerprintSetup();
  const {state, unavailable, failure} = setup;
  const isShort = useShortWindow();
  const dots = setupDots(state);
  const isTrouble = state === 'failed' || state === 'unavailable';
  const missing = unavailable && UNAVAILABLE[unavailable];

  const title = state === 'unavailable' ? t(`liveness.fp.na.${missing!}.title`) : t(TITLES[state]);
  const bodies: Partial<Record<SetupState, string>> = {
    // After a reset that didn't reach the server, `failure` says that the server still has the key.
    ready: failure?.message ?? t('liveness.fp.body.touch'),
    touch: t('liveness.fp.body.touch'),
    failed: failure?.message ?? t('liveness.fp.tryAgain'),
    unavailable: missing ? t(`liveness.fp.na.${missing}.body`) : undefined,
  };
  const when = fmtDateTime(setup.setUpAt);
  const statuses: Partial<Record<SetupState, string>> = {
    done: when ? t('liveness.fp.status.doneAt', {when: when.toUpperCase()}) : t('liveness.fp.status.done'),
    failed: t('liveness.fp.status.failed'),
    unavailable: missing ? t(`liveness.fp.na.${missing}.label`) : undefined,
  };

  return (
    <InkPage
      title={t('liveness.fp.screenTitle')}
      step={stepCounter(5)}
      onClose={navigation.goBack}
      help={HELP}
      actions={<Actions setup={setup} />}
    >
      <FingerprintIllustration
        state={state === 'done' ? 'done' : isTrouble ? 'error' : 'idle'}
        size={isShort ? 90 : undefined}
      />
      <InkHeading title={title} body={bodies[state]} />
      {dots && <SetupDotsRow dots={dots} />}
      {statuses[state] && (
        <Text style={[styles.status, {color: isTrouble ? color.signal : color.mint}]}>{statuses[state]}</Text>
      )}
      {state === 'done' && <RecordLine sessionId={setup.sessionId} />}
      <View style={styles.lock}>
        <Icon name="lock" size={18} color={color.onInk64} />
        <Txt variant="bodyS" color={color.onInk64} style={styles.lockText}>
          {t('liveness.fp.lock')}
        </Txt>
      </View>
    </InkPage>
  );
}

/** Says whether the server has received this step. */
function RecordLine({sessionId}: {sessionId: string | null}) {
  const {t} = useT();
  const {jobs} = useUploads();
  const job = jobs.find(({key}) => sessionId && key === uploadKey('fingerprint-step', sessionId));
  if (!job) return null;
  const words =
    job.status === 'done'
      ? 'liveness.fp.record.done'
      : job.status === 'failed'
        ? 'liveness.fp.record.failed'
        : 'liveness.fp.record.busy';
  return (
    <Txt variant="bodyS" color={color.onInk74} align="center">
      {t(words)}
    </Txt>
  );
}

function Actions({setup}: {setup: Setup}) {
  const {t} = useT();
  const navigation = useNavigation();
  const org = orgNameOf(useAuthStore(session => session.user)) ?? t('liveness.fp.yourOrg');
  const {state, unavailable, failure, failedTries, isEnrolled} = setup;
  const offer = fallbackOffer(state, {failedTries, failureReason: failure?.reason, unavailable});

  const openSettings = () =>
    setup
      .openSettings()
      .catch(() => Alert.alert(t('liveness.fp.settings.title'), t('liveness.fp.settings.body')));
  const confirmOfficerFallback = () =>
    Alert.alert(t('liveness.fp.fallback.title'), t('liveness.fp.fallback.body', {org}), [
      {text: t('common.cancel'), style: 'cancel'},
      {
        text: t('common.continue'),
        onPress: () => {
          setup.leaveToOfficer();
          navigation.navigate('KYCResult');
        },
      },
    ]);
  const reset = async () => {
    const trouble = await setup.reset();
    if (trouble === 'failed') Alert.alert(t('liveness.fp.reset.failed'), t('liveness.fp.tryAgain'));
  };
  const confirmReset = () =>
    Alert.alert(t('liveness.fp.reset.title'), t('liveness.fp.reset.body'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('liveness.fp.reset.action'), style: 'destructive', onPress: reset},
    ]);

  const fallbackButton =
    offer === 'link' ? (
      <TextLink
        label={t('liveness.fp.cantUse')}
        accessibilityHint={t('liveness.fp.fallback.hint')}
        onPress={confirmOfficerFallback}
      />
    ) : (
      offer !== 'none' && (
        <ActionButton
          variant={offer === 'primary' ? 'green' : 'lineOnInk'}
          icon="forward"
          title={t('liveness.fp.fallback.button')}
          accessibilityHint={t('liveness.fp.fallback.hint')}
          onPress={confirmOfficerFallback}
        />
      )
    );

  switch (state) {
    case 'ready':
      return (
        <>
          <ActionButton
            variant="green"
            leadingIcon="fingerprint"
            title={t(isEnrolled ? 'liveness.fp.confirmTouch' : 'liveness.fp.setUp')}
            onPress={setup.setUp}
          />
          {fallbackButton}
        </>
      );
    case 'done':
      return (
        <>
          <ActionButton
            variant="green"
            icon="forward"
            title={t('common.continue')}
            accessibilityHint={t('liveness.fp.continueHint')}
            onPress={() => navigation.navigate('KYCResult')}
          />
          <TextLink label={t('liveness.fp.resetLink')} icon="start-over" onPress={confirmReset} />
        </>
      );
    case 'failed':
    case 'unavailable':
      return (
        <>
          {state === 'failed' && (
            <ActionButton
              variant="green"
              leadingIcon="retry"
              title={t('common.retry')}
              onPress={setup.setUp}
            />
          )}
          {unavailable === 'no_fingerprints' && (
            <ActionButton
              variant="green"
              leadingIcon="fingerprint"
              title={t('liveness.fp.addFinger')}
              onPress={openSettings}
            />
          )}
          {fallbackButton}
        </>
      );
    default:
      return null;
  }
}

interface TextLinkProps {
  label: string;
  onPress: () => void;
  icon?: IconName;
  accessibilityHint?: string;
}

const TextLink = ({label, onPress, icon, accessibilityHint}: TextLinkProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityHint={accessibilityHint}
    onPress={onPress}
    style={styles.link}
  >
    {icon && <Icon name={icon} size={18} color={color.white} />}
    <Text style={styles.linkText}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  status: {...eyebrow12, textAlign: 'center'},
  lock: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  lockText: {flexShrink: 1},
  link: {
    minHeight: MIN_TOUCH_SIZE,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
  },
  linkText: {...type.link, color: color.white, textDecorationLine: 'underline'},
});
