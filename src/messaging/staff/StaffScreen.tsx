import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {RefreshControl} from 'react-native';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {ActionButton, Screen, TopBar, WhiteFooter} from '../../ui';
import {ConversationsList} from '../inbox/ConversationsList';
import {ActionSheet, type SheetOption} from '../kit/ActionSheet';
import {FilterPills} from '../kit/FilterPills';
import {canAnnounce, canModerate} from '../roles';
import {ReportedList} from './ReportedList';
import '../texts/chat';
import '../texts/compose';
import '../texts/inbox';
import '../texts/staff';

/** The desk's own inbox: conversations with members, groups and news, and reported messages. */
export function StaffScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const [tab, setTab] = useState<'conversations' | 'reported'>('conversations');
  /** Part of the list's key, so that each pull-to-refresh mounts the list again. */
  const [refreshCount, setRefreshCount] = useState(0);

  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          onBack={navigation.goBack}
          title={t('chat.staffInbox')}
          subtitle={orgNameOf(user) ?? t('chat.yourOrg')}
        />
      }
      refreshControl={
        <RefreshControl refreshing={false} onRefresh={() => setRefreshCount(refreshCount + 1)} />
      }
      footer={
        <WhiteFooter>
          <StartButton mayAnnounce={canAnnounce(user)} />
        </WhiteFooter>
      }
    >
      {canModerate(user) && (
        <FilterPills
          label={t('chat.show')}
          choices={[
            {value: 'conversations', label: t('chat.conversations')},
            {value: 'reported', label: t('chat.reportedTab')},
          ]}
          value={tab}
          onChange={setTab}
        />
      )}
      {tab === 'reported' ? (
        <ReportedList key={refreshCount} />
      ) : (
        <ConversationsList
          key={refreshCount}
          q=""
          filters={[
            {key: 'desk', label: t('chat.desk'), kind: 'DESK'},
            {key: 'waiting', label: t('chat.waiting'), kind: 'DESK', unread: true},
            {key: 'groups', label: t('chat.groups'), kind: 'GROUP'},
            {key: 'news', label: t('chat.news'), kind: 'ANNOUNCEMENT'},
          ]}
          emptyBody={t('chat.nothingHere')}
        />
      )}
    </Screen>
  );
}

/** Apart from the page, so that its sheet opens and closes without drawing the list again. */
function StartButton({mayAnnounce}: {mayAnnounce: boolean}) {
  const {t} = useT();
  const navigation = useNavigation();
  const [isOpen, setIsOpen] = useState(false);
  const option = (kind: 'GROUP' | 'DIRECT' | 'ANNOUNCEMENT', icon: SheetOption['icon']): SheetOption => ({
    label: t(`chat.compose.${kind}`),
    icon,
    onPress: () => navigation.navigate('ChatCompose', {kind}),
  });
  return (
    <>
      <ActionButton leadingIcon="plus" title={t('chat.startNew')} onPress={() => setIsOpen(true)} />
      <ActionSheet
        visible={isOpen}
        title={t('chat.startNew')}
        onClose={() => setIsOpen(false)}
        options={[
          option('GROUP', 'people'),
          option('DIRECT', 'user'),
          ...(mayAnnounce ? [option('ANNOUNCEMENT', 'news')] : []),
        ]}
      />
    </>
  );
}
