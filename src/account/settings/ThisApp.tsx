import {AccessibilityInfo, Alert, Linking} from 'react-native';
import {APP_VERSION_CODE} from '../../core/build/config';
import {appUpdatesItself, PLAY_LISTING_URL} from '../../core/build/distribution';
import {useInFront} from '../../core/navigation/useInFront';
import {UpdateBanner} from '../../core/update/UpdateBanner';
import {isOutstanding} from '../../core/update/updateInfo';
import {selectOutstandingUpdate, useUpdateStore} from '../../core/update/useUpdateStore';
import {type Translate, useT} from '../../i18n';
import {fmtDate, fmtTime, isSameDay} from '../../i18n/dates';
import {color, GroupCard, GroupRow, SectionHeader, Txt} from '../../ui';
import {installedVersion} from './thisPhone';
import '../texts/ownPages';
import '../texts/settings';

export function checkedLine(t: Translate, checkedAt: number | null, now = new Date()) {
  if (!checkedAt) return t('profile.checked.never');
  const when = isSameDay(checkedAt, now) ? t('profile.checked.today') : fmtDate(checkedAt);
  return t('profile.checked.last', {when, time: fmtTime(checkedAt)});
}

/** Shows which version is running, and whether there is a newer one. */
export function ThisApp() {
  const {t} = useT();
  const {name: version, code} = installedVersion();
  const isChecking = useUpdateStore(state => state.isChecking);
  const checkedAt = useUpdateStore(state => state.checkedAt);
  const update = useUpdateStore(selectOutstandingUpdate);
  const updatesItself = appUpdatesItself();
  const inFront = useInFront();

  const checkForUpdate = async () => {
    const result = await useUpdateStore.getState().check({force: true});
    if (!inFront()) return;
    if (!result) Alert.alert(t('profile.updates.couldNotCheck'), t('profile.updates.couldNotReach'));
    else if (!isOutstanding(result, null, APP_VERSION_CODE)) {
      Alert.alert(t('profile.updates.upToDate'), t('profile.updates.latest'));
    } else {
      // The update is offered further down the page, where a screen reader hasn't been yet.
      AccessibilityInfo.announceForAccessibility(t('nav.update.newVersion'));
    }
  };
  const openListing = () =>
    Linking.openURL(PLAY_LISTING_URL).catch(() =>
      Alert.alert(t('profile.updates.title'), t('profile.updates.fromPlay')),
    );

  return (
    <>
      <SectionHeader variant="title" title={t('profile.thisApp')} />
      <GroupCard>
        <GroupRow
          icon="refresh"
          tone="grey"
          title={t('profile.version', {version})}
          subtitle={
            updatesItself
              ? t(isChecking ? 'profile.checking' : 'profile.checkUpdates')
              : t('profile.updatesFromPlay')
          }
          disabled={isChecking}
          accessibilityLabel={t('profile.versionA11y', {version, code})}
          onPress={updatesItself ? checkForUpdate : openListing}
        />
      </GroupCard>
      <Txt variant="small" color={color.slate}>
        {t('profile.buildLine', {checked: checkedLine(t, checkedAt), code})}
      </Txt>
      {update && <UpdateBanner update={update} />}
    </>
  );
}
