import {useNavigation} from '@react-navigation/native';
import {RefreshControl} from 'react-native';
import {useRefresh} from '../core/requests/useRefresh';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../core/session/session';
import {featureParts} from '../core/shell/featureParts';
import {useShellStore} from '../core/shell/shellStore';
import {useT} from '../i18n';
import {color, GroupCard, ListRow, Screen, SectionHeader, Txt} from '../ui';
import {LanguageSwitch} from './kit/LanguageSwitch';
import {SignOutButton} from './kit/SignOutButton';
import {KEEP_DAYS} from './rules/deletion';
import {askToSignOut} from './settings/askToSignOut';
import {HeaderCard} from './settings/HeaderCard';
import {Membership} from './settings/Membership';
import {Notifications} from './settings/Notifications';
import {Security} from './settings/Security';
import {ThisApp} from './settings/ThisApp';
import {YourThings} from './settings/YourThings';
import './texts/settings';

/** The first screen of the Profile tab: the member's own pages and the app's settings. */
export function SettingsScreen() {
  const {t} = useT();
  const user = useAuthStore(session => session.user);
  // Without an organisation, a member has neither messages nor tickets.
  const hasOrganization = Boolean(user?.organizationId);
  const unread = useShellStore(shell => (hasOrganization ? shell.unread : null));
  const reloadAll = async () => {
    const profile = useAuthStore.getState().refreshProfile();
    // An organisation may have accepted the member after the last load. Wait for the new profile, which says so.
    if (!hasOrganization) await profile;
    const organizationId = useAuthStore.getState().user?.organizationId;
    await Promise.all([profile, organizationId && useShellStore.getState().refreshUnread(true)]);
  };
  useRefreshOnFocus(reloadAll);
  const {refreshing, refresh} = useRefresh(reloadAll);

  return (
    <Screen
      header={<HeaderCard user={user} />}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <Membership user={user} />
      <YourThings user={user} unread={unread} />
      <SectionHeader variant="title" title={t('lang.title')} />
      <GroupCard>
        <LanguageSwitch testID="profile-language" style={{paddingVertical: 14}} />
      </GroupCard>
      <Notifications />
      {featureParts.settingsSections.map((Section, index) => (
        <Section key={index} />
      ))}
      <Security />
      <ThisApp />
      <YourAccount />
    </Screen>
  );
}

function YourAccount() {
  const {t} = useT();
  const navigation = useNavigation();
  const [deletion, erasedAfter] = [t('profile.del.button'), t('profile.del.erasedAfter', {days: KEEP_DAYS})];
  return (
    <>
      <SectionHeader variant="title" title={t('profile.yourAccount')} />
      <ListRow
        size="large"
        icon="shield"
        tone="blue"
        title="My data"
        subtitle="Consent, a copy, ask to correct"
        accessibilityLabel="My data. Consent, a copy, ask to correct"
        onPress={() => navigation.navigate('MyData')}
      />
      <ListRow
        size="large"
        icon="trash"
        tone="coral"
        title={deletion}
        subtitle={erasedAfter}
        accessibilityLabel={`${deletion}. ${erasedAfter}`}
        onPress={() => navigation.navigate('DeleteAccount')}
      />
      <SignOutButton onPress={askToSignOut} />
      <Txt variant="small" align="center" color={color.slate}>
        {t('profile.independent')}
      </Txt>
    </>
  );
}
