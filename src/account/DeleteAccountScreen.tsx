import {useNavigation, usePreventRemove} from '@react-navigation/native';
import {useState} from 'react';
import {Alert, Linking} from 'react-native';
import {isUnanswered, mayHaveHappened, messageOf} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {WEB_ADDRESS} from '../core/build/config';
import {useRequest} from '../core/requests/useRequest';
import {useAuthStore} from '../core/session/session';
import {useSignOutNotice} from '../core/session/signOutNotice';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {useT} from '../i18n';
import {
  Button,
  ErrorLine,
  GroupCard,
  IconBadge,
  InfoRow,
  ListRow,
  Screen,
  SectionHeader,
  TextField,
  TopBar,
  Txt,
} from '../ui';
import {CONFIRM_WORD, isConfirmed, KEEP_DAYS} from './rules/deletion';
import './texts/deleteAccount';
import './texts/settings';

const DELETION_PAGE = `${WEB_ADDRESS}/account-deletion`;
const MAX_LENGTH = 12;

const ERASED_ROWS = [
  {key: 'profile.del.details', icon: 'user', tone: 'blue'},
  {key: 'profile.del.scans', icon: 'id-card', tone: 'violet'},
  {key: 'profile.del.face', icon: 'face-scan', tone: 'green'},
  {key: 'profile.del.password', icon: 'lock', tone: 'grey'},
] as const;

const KEPT_ROWS = [
  {key: 'profile.del.ballots', icon: 'ballot-box', tone: 'green'},
  {key: 'profile.del.phone', icon: 'phone', tone: 'amber'},
  {key: 'profile.del.org', icon: 'message', tone: 'coral'},
  {key: 'profile.del.log', icon: 'shield', tone: 'grey'},
] as const;

/** Shows what is erased and what is kept, and deletes the account once the member has typed DELETE. */
export function DeleteAccountScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const [typed, setTyped] = useState('');
  const {busy, failure, send} = useRequest();
  const isReady = isConfirmed(typed);
  const mayBeDeleted = failure !== null && mayHaveHappened(failure);
  // The deletion ends the session. Another request may find that out first and sign the member out, so the message for
  // the sign-in page is set in advance.
  const correctNotice = useSignOutNotice(busy || mayBeDeleted ? 'profile.del.parting' : null);
  // If the member could leave now, she would be signed out without an explanation.
  usePreventRemove(busy, () => {});

  const deleteAccount = () =>
    isReady &&
    send(async () => {
      const session = useAuthStore.getState();
      const owner = currentOwner();
      try {
        await apiClient.deleteAccount();
      } catch (error) {
        if (!mayHaveHappened(error) && !mayBeDeleted) correctNotice(null);
        if (isUnanswered(error) && isCurrentOwner(owner)) void session.refreshProfile();
        throw error;
      }
      // Another member may have signed in during the request. She must stay signed in.
      if (!isCurrentOwner(owner)) return;
      Alert.alert(t('profile.del.doneTitle'), t('profile.del.doneBody', {days: KEEP_DAYS}));
      session.logout();
      correctNotice(null);
    });

  return (
    <Screen
      header={<TopBar variant="stack" title={t('profile.del.title')} onBack={navigation.goBack} />}
      footer={
        <Button
          title={t('profile.del.button')}
          variant="danger"
          leadingIcon="trash"
          disabled={!isReady}
          loading={busy}
          onPress={deleteAccount}
          accessibilityLabel={
            isReady ? t('profile.del.button') : t('profile.del.buttonA11y', {word: CONFIRM_WORD})
          }
        />
      }
    >
      <IconBadge icon="trash" tone="coral" />
      <Txt accessibilityRole="header" variant="h1">
        {t('profile.del.question')}
      </Txt>
      <Txt variant="bodyL">{t('profile.del.lead', {days: KEEP_DAYS})}</Txt>
      <SectionHeader variant="title" title={t('profile.del.erasedAfter', {days: KEEP_DAYS})} />
      <DataRows rows={ERASED_ROWS} />
      <SectionHeader variant="title" title={t('profile.del.kept')} />
      <DataRows rows={KEPT_ROWS} />
      <ListRow
        size="large"
        icon="info"
        tone="grey"
        title={t('profile.del.read')}
        subtitle={DELETION_PAGE}
        accessibilityLabel={t('profile.del.readA11y')}
        onPress={() => void Linking.openURL(`https://${DELETION_PAGE}`).catch(() => {})}
      />
      <TextField
        label={t('profile.del.typeToConfirm', {word: CONFIRM_WORD})}
        value={typed}
        onChangeText={setTyped}
        max={MAX_LENGTH}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
      />
      {failure != null && <ErrorLine text={messageOf(failure, t('profile.del.failed'))} />}
    </Screen>
  );
}

function DataRows({rows}: {rows: typeof ERASED_ROWS | typeof KEPT_ROWS}) {
  const {t} = useT();
  return (
    <GroupCard>
      {rows.map(({key, icon, tone}) => (
        <InfoRow key={key} icon={icon} tone={tone} title={t(key)} line={t(`${key}Sub`)} />
      ))}
    </GroupCard>
  );
}
