import {StyleSheet} from 'react-native';
import {useT} from '../../i18n';
import {color, font, Pill, Txt} from '../../ui';
import {Avatar, type AvatarTone} from '../kit/Avatar';
import {InboxRow} from '../kit/InboxRow';
import {fmtWhen} from '../times';
import type {SupportConversation} from './records';
import '../texts/chat';
import '../texts/inbox';
import '../texts/support';

interface SupportConversationRowProps {
  conversation: SupportConversation;
  org: string;
  myName: string | null;
  onPress: () => void;
}

/** A row for a conversation with the organisation's desk, with who wrote last. */
export function SupportConversationRow({conversation, org, myName, onPress}: SupportConversationRowProps) {
  const {t} = useT();
  const {subject, unread, lastMessage, lastMessageAt, startedByStaff, closed} = conversation;
  const isNew = unread > 0;
  const isMine = lastMessage?.mine === true;
  const name = conversation.organizationName ?? org;
  const when = fmtWhen(lastMessageAt);
  const tone = (): AvatarTone => {
    if (isMine) return 'green';
    if (isNew) return 'ink';
    return startedByStaff ? 'deep' : 'amber';
  };
  const spoken = [
    isNew && t('chat.nNew', {count: unread}),
    subject,
    isMine ? t('chat.lastFromYou') : t('chat.fromOrg', {org: name}),
    `${when}.`,
  ];
  return (
    <InboxRow
      onPress={onPress}
      accessibilityLabel={spoken.filter(Boolean).join('. ') + (closed ? ` ${t('chat.closedDot')}` : '')}
      avatar={<Avatar name={isMine ? (myName ?? t('chat.you')) : name} tone={tone()} />}
      top={
        <>
          <Txt variant="small" color={color.slate} numberOfLines={1} style={styles.name}>
            {isMine ? t('chat.you') : name}
          </Txt>
          {closed ? (
            <Pill label={t('chat.closed')} tone="grey" />
          ) : (
            startedByStaff && <Pill label={t('chat.fromStaff')} tone="ok" />
          )}
        </>
      }
      when={when}
      isNew={isNew}
      hasDot={isNew}
    >
      {subject !== '' && (
        <Txt variant="rowTitle" numberOfLines={2} style={isNew && {fontFamily: font.extrabold}}>
          {subject}
        </Txt>
      )}
      {lastMessage?.body ? (
        <Txt variant="bodyS" color={color.slate} numberOfLines={1}>
          {lastMessage.body}
        </Txt>
      ) : null}
    </InboxRow>
  );
}

const styles = StyleSheet.create({name: {flex: 1, minWidth: 0}});
