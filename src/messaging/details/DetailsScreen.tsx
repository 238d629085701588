import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {AccessibilityInfo, Alert, StyleSheet, View} from 'react-native';
import {now} from '../../core/clock';
import {useInFront} from '../../core/navigation/useInFront';
import {useParams} from '../../core/navigation/useParams';
import {alertFailure} from '../../core/requests/alertFailure';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useAuthStore} from '../../core/session/session';
import {type TextKey, type Translate, useT} from '../../i18n';
import {fmtEnglishDateTime} from '../../i18n/dates';
import {
  ActionButton,
  Card,
  color,
  Icon,
  IconButton,
  ListRow,
  Screen,
  SectionHeader,
  Skeleton,
  space,
  TopBar,
  Txt,
} from '../../ui';
import {chatApi} from '../chatApi';
import {ActionSheet} from '../kit/ActionSheet';
import {Avatar} from '../kit/Avatar';
import {ConversationAvatar} from '../kit/ConversationAvatar';
import {OpenFailure} from '../kit/OpenFailure';
import {previewOf} from '../messageRules';
import {type Conversation, type Person, readConversation} from '../records';
import {AddPeople} from './AddPeople';
import '../texts/chat';
import '../texts/details';

const HOUR = 3_600_000;
const MUTES: [label: TextKey, forMs: number][] = [
  ['chat.mute.8h', 8 * HOUR],
  ['chat.mute.week', 7 * 24 * HOUR],
  ['chat.mute.year', 365 * 24 * HOUR],
];
const PAUSE_MS = 24 * HOUR;

const isoAfter = (ms: number) => new Date(now() + ms).toISOString();

/** Shows who is in a conversation, its alerts, and what those who manage it can do with it. */
export function DetailsScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const {id} = useParams('ChatInfo');
  const {data, error, reload, refresh, update} = useRemote(async () =>
    readConversation(await chatApi.getConversation(id)),
  );
  useRefreshOnFocus(() => (data ? refresh() : reload()));
  const [isMuting, setIsMuting] = useState(false);
  const [busy, setBusy] = useState(false);

  /** Shows the changed conversation from the response. Returns whether the request succeeded. */
  async function change(request: Promise<unknown>) {
    setBusy(true);
    try {
      const changed = readConversation(await request);
      if (changed.id) {
        update(() => changed);
        // Announce the result, such as "Closed": the button that was pressed doesn't say it.
        const facts = factsOf(changed, t);
        if (data && facts !== factsOf(data, t)) AccessibilityInfo.announceForAccessibility(facts);
      } else {
        // Some servers confirm the change without returning the conversation.
        await refresh();
      }
      return true;
    } catch (failure) {
      if (inFront()) alertFailure(t('chat.notDone'), failure, t('common.error'));
      // The change may have been made although the request failed.
      void refresh();
      return false;
    } finally {
      setBusy(false);
    }
  }
  const set = (changes: Parameters<typeof chatApi.updateConversation>[1]) =>
    change(chatApi.updateConversation(id, changes));

  const header = (
    <TopBar variant="stack" onBack={navigation.goBack} title={t('chat.details')} subtitle={data?.title} />
  );
  if (!data) {
    return (
      <Screen header={header}>
        {error ? (
          <OpenFailure title={t('chat.loadThisFailed')} error={error} onRetry={reload} />
        ) : (
          <Skeleton height={160} radius={22} accessibilityLabel={t('chat.loading')} />
        )}
      </Screen>
    );
  }

  const {kind, title, muted, pinned, closed, pausedUntil, you} = data;
  const isPaused = pausedUntil !== null && Date.parse(pausedUntil) > now();
  const managesGroup = you.canManage && kind === 'GROUP';
  return (
    <Screen header={header}>
      <View style={styles.head}>
        <ConversationAvatar kind={kind} title={title} size={76} />
        <Txt accessibilityRole="header" variant="h1" align="center" style={styles.title}>
          {title}
        </Txt>
        <Txt color={color.slate} align="center">
          {factsOf(data, t)}
        </Txt>
      </View>
      <ListRow
        size="large"
        icon="bell"
        tone={muted ? 'grey' : 'green'}
        title={t(muted ? 'chat.muted' : 'chat.alertsOn')}
        subtitle={t(muted ? 'chat.unmuteHint' : 'chat.muteHint')}
        disabled={busy}
        onPress={() => (muted ? void set({mutedUntil: null}) : setIsMuting(true))}
      />
      {pinned.length > 0 && (
        <Card padding={space.l} style={styles.card}>
          <SectionHeader variant="title" title={t('chat.pinned')} />
          {pinned.map(({id: pinnedId, body, attachments}) => (
            <View key={pinnedId} style={styles.line}>
              <Icon name="pin" size={18} color={color.slate} />
              <Txt style={styles.grows}>{previewOf(body, attachments)}</Txt>
            </View>
          ))}
        </Card>
      )}
      {kind !== 'ANNOUNCEMENT' && data.participants.length > 0 && (
        <People
          conversation={data}
          onRemove={
            managesGroup ? person => void change(chatApi.removeParticipant(id, person.id)) : undefined
          }
        />
      )}
      {managesGroup && (
        <AddPeople
          participants={data.participants}
          busy={busy}
          onAdd={people =>
            change(
              chatApi.addParticipants(
                id,
                people.map(person => person.id),
              ),
            )
          }
        />
      )}
      {you.canManage && kind === 'ANNOUNCEMENT' && (
        <ActionButton
          variant="line"
          title={
            isPaused ? t('chat.resume', {time: fmtEnglishDateTime(pausedUntil, true)}) : t('chat.pause24')
          }
          onPress={() => set({pausedUntil: isPaused ? null : isoAfter(PAUSE_MS)})}
          loading={busy}
        />
      )}
      {you.canManage && kind !== 'ANNOUNCEMENT' && (
        <ActionButton
          variant="line"
          title={t(closed ? 'chat.reopen' : 'chat.close')}
          onPress={() => set({closed: !closed})}
          loading={busy}
        />
      )}
      <ActionSheet
        visible={isMuting}
        title={t('chat.muteFor')}
        onClose={() => setIsMuting(false)}
        options={MUTES.map(([label, forMs]) => ({
          label: t(label),
          icon: 'mute',
          onPress: () => void set({mutedUntil: isoAfter(forMs)}),
        }))}
      />
    </Screen>
  );
}

const factsOf = ({kind, areaName, participantCount, closed}: Conversation, t: Translate) =>
  [
    t(`chat.kind.${kind}`),
    areaName,
    participantCount > 0 &&
      t(participantCount === 1 ? 'chat.people.one' : 'chat.people.other', {count: participantCount}),
    closed && t('chat.closed'),
  ]
    .filter(Boolean)
    .join(' · ');

interface PeopleProps {
  conversation: Conversation;
  /** Without it, nobody can be removed. */
  onRemove?: (person: Person) => void;
}

function People({conversation: {participants, participantCount}, onRemove}: PeopleProps) {
  const {t} = useT();
  const ownId = useAuthStore(({user}) => user?.id);
  const confirm = (person: Person) =>
    Alert.alert(t('chat.removeNameQ', {name: person.name}), t('chat.removeBody'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('chat.remove'), style: 'destructive', onPress: () => onRemove?.(person)},
    ]);
  const hiddenCount = participantCount - participants.length;
  return (
    <Card padding={space.l} style={styles.card}>
      <SectionHeader variant="title" title={t('chat.peopleTitle')} />
      {participants.map(person => {
        const {id, name, label, isStaff} = person;
        const isOwn = id === ownId;
        return (
          <View key={id} style={styles.line}>
            <Avatar name={name} size={42} tone={isStaff ? 'deep' : 'grey'} />
            <View style={styles.grows}>
              <Txt variant="strong">{isOwn ? t('chat.nameYou', {name}) : name}</Txt>
              {label && (
                <Txt variant="small" color={color.slate}>
                  {label}
                </Txt>
              )}
            </View>
            {onRemove && !isOwn && (
              <IconButton
                icon="x"
                accessibilityLabel={t('chat.removeNameA11y', {name})}
                onPress={() => confirm(person)}
              />
            )}
          </View>
        );
      })}
      {hiddenCount > 0 && <Txt color={color.slate}>{t('chat.andMore', {count: hiddenCount})}</Txt>}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: {alignItems: 'center', gap: space.s, paddingVertical: space.s},
  // The title may be one long word, such as an e-mail address.
  title: {overflowWrap: 'anywhere'} as object,
  card: {gap: space.m},
  line: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  grows: {flex: 1, minWidth: 0},
});
