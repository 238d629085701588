import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {Alert} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useInFront} from '../../core/navigation/useInFront';
import {alertFailure} from '../../core/requests/alertFailure';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {GroupCard, GroupRow, Pill, SectionHeader} from '../../ui';
import {readPinStatus} from '../rules/pinStatus';
import {ChangePasswordSheet} from './ChangePasswordSheet';
import {installedVersion, useThisPhone} from './thisPhone';
import '../texts/changePin';
import '../texts/settings';

/** PIN, password and the phones on which the member is signed in. */
export function Security() {
  const {t} = useT();
  const navigation = useNavigation();
  const phoneName = useThisPhone();
  const {name: version} = installedVersion();
  const [changingPassword, setChangingPassword] = useState(false);
  // Null until the server has answered once. Until then, the password's row is shown and the PIN's isn't.
  const {data: pin, refresh} = useCachedRemote('pinStatus', apiClient.getPinStatus, readPinStatus);
  useRefreshOnFocus(refresh);

  const inFront = useInFront();
  const [othersSignedOut, setOthersSignedOut] = useState(false);
  const signOutRequest = useRequest();
  // The row shows the outcome until the member leaves the page. Days later, she may be signed in elsewhere again.
  const isVisible = useIsScreenVisible();
  useEffect(() => {
    if (!isVisible) return;
    return () => {
      setOthersSignedOut(false);
      signOutRequest.clearFailure();
    };
  }, [isVisible]);
  const alertIfInFront = (title: string, body: string) => inFront() && Alert.alert(title, body);
  const signOutOthers = () => {
    setOthersSignedOut(false);
    void signOutRequest.send(
      apiClient.signOutOtherSessions,
      () => {
        setOthersSignedOut(true);
        alertIfInFront(t('profile.others.doneTitle'), t('profile.others.done'));
      },
      failure => {
        if (inFront()) alertFailure(t('profile.others.notDone'), failure, t('profile.others.failed'));
      },
    );
  };
  const signOutLine = signOutRequest.busy
    ? t('common.sending')
    : signOutRequest.failure != null
      ? messageOf(signOutRequest.failure, t('profile.others.failed'))
      : t(othersSignedOut ? 'profile.others.done' : 'profile.others.sub');
  const askToSignOutOthers = () =>
    Alert.alert(t('profile.others.title'), t('profile.others.body'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('profile.others.confirm'), style: 'destructive', onPress: signOutOthers},
    ]);

  return (
    <>
      <SectionHeader variant="title" title={t('profile.security')} />
      <GroupCard>
        {pin?.allowed && (
          <GroupRow
            icon="lock"
            tone="green"
            title={t(pin.hasPin ? 'pin.change' : 'pin.set')}
            subtitle={t(pin.hasPin ? 'pin.changeSub' : 'pin.setSub')}
            onPress={() => navigation.navigate('ChangePin')}
          />
        )}
        {pin?.hasEmail !== false && (
          <GroupRow
            icon="lock"
            tone="grey"
            title={t('profile.changePassword')}
            subtitle={t('profile.changePasswordSub')}
            onPress={() => setChangingPassword(true)}
          />
        )}
        <GroupRow
          icon="phone"
          tone="grey"
          title={phoneName ?? t('profile.thisPhone')}
          subtitle={t('profile.appVersion', {version})}
          trailing={<Pill label={t('profile.thisPhone')} tone="ok" style={{alignSelf: 'center'}} />}
          accessibilityLabel={[phoneName, t('profile.thisPhoneA11y', {version})].filter(Boolean).join(', ')}
        />
        <GroupRow
          icon="sign-out"
          tone="grey"
          title={t('profile.others.title')}
          subtitle={signOutLine}
          disabled={signOutRequest.busy}
          onPress={askToSignOutOthers}
        />
      </GroupCard>
      <ChangePasswordSheet visible={changingPassword} onClose={() => setChangingPassword(false)} />
    </>
  );
}
