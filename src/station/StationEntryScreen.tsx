import {StackActions, useFocusEffect, useNavigation} from '@react-navigation/native';
import {useCallback, useEffect, useState} from 'react';
import {ActivityIndicator} from 'react-native';
import {useRequest} from '../core/requests/useRequest';
import {useAuthStore} from '../core/session/session';
import {stationKeyModule} from '../core/signing/appKey';
import {canUseStationMode} from '../elections';
import {type TextKey, useT} from '../i18n';
import {ActionButton, color, ListRow, TextField, Txt} from '../ui';
import {enrolTablet, loadEnrolment} from './enrolment';
import {codeInput, normaliseCode} from './enrolmentCode';
import type {StationEnrolment} from './records';
import {StationError, StationHead, StationPage} from './StationPage';
import {forgetTablet, openStation} from './stationMode';
import {isRevoked, type StationLock, stationLock} from './stationRules';
import {useApproval, useStationStore} from './stationStore';
import './texts';

const LOCKED: Partial<Record<StationLock, {title: TextKey; line: TextKey}>> = {
  'not-staff': {title: 'station.lock.staffOnly', line: 'station.lock.staffOnlyLine'},
  'no-module': {title: 'station.lock.noModule', line: 'station.lock.noModuleLine'},
  'other-org': {title: 'station.lock.otherOrg', line: 'station.lock.otherOrgLine'},
  revoked: {title: 'station.lock.revoked', line: 'station.lock.revokedLine'},
};

/** Opens station mode on an approved tablet. Otherwise asks for a code, or says why it can't open. */
export function StationEntryScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const {enrolment, loaded} = useApproval();
  const keyRefusal = useStationStore(station => station.keyRefusal);
  const lock = stationLock(enrolment, user, {
    staff: canUseStationMode(user),
    nativeKey: stationKeyModule() !== null,
    revoked: isRevoked(keyRefusal),
  });
  const enter = useCallback(
    (approved: StationEnrolment) => {
      openStation(approved);
      navigation.dispatch(StackActions.replace('StationHome'));
    },
    [navigation],
  );

  useEffect(() => void loadEnrolment().catch(() => {}), []);
  useFocusEffect(
    useCallback(() => {
      if (loaded && lock === 'ready' && enrolment) enter(enrolment);
    }, [loaded, lock, enrolment, enter]),
  );

  const bar = {
    title: t('station.mode'),
    subtitle: user?.fullName && t('station.staffSub', {name: user.fullName}),
    onBack: navigation.goBack,
  };
  const locked = LOCKED[lock];
  if (loaded && lock === 'not-enrolled') return <EnrolmentForm bar={bar} onApproved={enter} />;
  return (
    <StationPage
      {...bar}
      page={loaded ? lock : 'loading'}
      footer={
        lock === 'revoked' && <ActionButton title={t('station.forget')} onPress={() => void forgetTablet()} />
      }
    >
      {loaded && locked ? (
        <StationHead
          icon={lock === 'revoked' ? 'alert' : 'lock'}
          tone={lock === 'revoked' ? 'coral' : 'grey'}
          title={t(locked.title)}
          line={t(locked.line)}
        />
      ) : (
        <ActivityIndicator size="large" color={color.brandDeep} />
      )}
    </StationPage>
  );
}

interface EnrolmentFormProps {
  bar: {title: string; subtitle?: string; onBack: () => void};
  onApproved: (enrolment: StationEnrolment) => void;
}

function EnrolmentForm({bar, onApproved}: EnrolmentFormProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const scannedCode = useStationStore(station => station.scannedCode);
  const [code, setCode] = useState('');
  const {busy, failure, clearFailure, send} = useRequest();

  useEffect(() => {
    if (!scannedCode) return;
    setCode(codeInput(scannedCode));
    clearFailure();
    useStationStore.getState().setScannedCode(null);
  }, [scannedCode]);
  const approve = () => void send(() => enrolTablet(code), onApproved);

  return (
    <StationPage
      {...bar}
      footer={
        <ActionButton
          variant="green"
          title={t(busy ? 'station.approving' : 'station.approve')}
          loading={busy}
          disabled={!normaliseCode(code)}
          onPress={approve}
        />
      }
    >
      <StationHead icon="monitor" title={t('station.approve')} line={t('station.approveLine')} />
      <ListRow
        size="large"
        icon="camera"
        tone="blue"
        title={t('station.scan')}
        subtitle={t('station.scanSub')}
        onPress={() => navigation.navigate('StationScan')}
      />
      <TextField
        label={t('station.orType')}
        accessibilityLabel={t('station.codeA11y')}
        placeholder="ABCD-EFGH"
        mono
        value={code}
        onChange={({nativeEvent}) => {
          const {text, isComposing} = nativeEvent as typeof nativeEvent & {isComposing?: boolean};
          // If the page changed a word that is still underlined, Android’s keyboards would write it a second time.
          setCode(isComposing ? text : codeInput(text));
          clearFailure();
        }}
        onBlur={() => setCode(codeInput)}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        onSubmitEditing={() => normaliseCode(code) && approve()}
      />
      <StationError failure={failure} />
      <Txt variant="small" color={color.slate}>
        {t('station.chipNote')}
      </Txt>
    </StationPage>
  );
}
