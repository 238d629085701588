import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, font, Icon, radius, space, Txt} from '../../ui';
import {ConversationAvatar} from '../kit/ConversationAvatar';
import {InboxRow} from '../kit/InboxRow';
import type {Conversation} from '../records';
import {fmtWhen} from '../times';
import '../texts/inbox';

/** Returns the last message in one line; in a group, with its sender. */
function previewLine({kind, lastMessage, subtitle, you}: Conversation): string {
  if (!lastMessage) return subtitle ?? '';
  const {senderName, body} = lastMessage;
  // The desk's rows show the member's name, so a colleague's answer would read as the member's words.
  const isFromColleague = kind === 'DESK' && you.isDesk && senderName !== subtitle;
  return senderName && (kind === 'GROUP' || isFromColleague) ? `${senderName}: ${body.trim()}` : body.trim();
}

export function ConversationRow({conversation, onPress}: {conversation: Conversation; onPress: () => void}) {
  const {t} = useT();
  const {kind, title, subtitle, unread, muted, closed, lastMessage, you} = conversation;
  const isNew = unread > 0;
  const preview = previewLine(conversation);
  // Show who wrote to the desk: many members write about the same things.
  const member = kind === 'DESK' && you.isDesk && lastMessage && subtitle !== title ? subtitle : null;
  const when = lastMessage ? fmtWhen(lastMessage.at) : '';
  const spoken = [
    isNew && t('chat.nNew', {count: unread}),
    title,
    member,
    preview,
    when,
    muted && t('chat.a11y.muted'),
    closed && t('chat.a11y.closed'),
  ];
  return (
    <InboxRow
      onPress={onPress}
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      avatar={<ConversationAvatar kind={kind} title={title} unread={isNew} />}
      top={
        <Txt
          variant="rowTitle"
          numberOfLines={1}
          style={[styles.grows, isNew && {fontFamily: font.extrabold}]}
        >
          {title}
        </Txt>
      }
      when={when}
      isNew={isNew}
    >
      {member && (
        <Txt variant="strongS" numberOfLines={1}>
          {member}
        </Txt>
      )}
      <View style={styles.line}>
        {muted && <Icon name="mute" size={17} color={color.slate} />}
        <Txt variant="bodyS" numberOfLines={1} color={isNew ? color.ink : color.slate} style={styles.grows}>
          {closed ? t('chat.closedPreview', {preview}) : preview}
        </Txt>
        {isNew && (
          <View style={styles.count}>
            <Txt variant="chipText">{unread > 9 ? '9+' : unread}</Txt>
          </View>
        )}
      </View>
    </InboxRow>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  grows: {flex: 1, minWidth: 0},
  count: {
    minWidth: 24,
    alignItems: 'center',
    paddingHorizontal: space.s,
    paddingVertical: 2,
    borderRadius: radius.pill,
    backgroundColor: color.signal,
  },
});
