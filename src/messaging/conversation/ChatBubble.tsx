import {memo, useState} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {type Translate, useT} from '../../i18n';
import {fmtTime} from '../../i18n/dates';
import {color, Icon, radius, Spoken, space, Txt} from '../../ui';
import {Avatar} from '../kit/Avatar';
import {BUBBLE_MINE, BUBBLE_OTHERS} from '../kit/bubbles';
import {deletedNotice, previewOf} from '../messageRules';
import type {ChatMessage, Quote} from '../records';
import {fmtStamp} from '../times';
import {Attachments} from './Attachments';
import '../texts/chat';
import '../texts/conversation';

/** Shorter than usual. On a photo or document, which opens when tapped, the usual time counts. */
const LONG_PRESS_MS = 280;

interface ChatBubbleProps {
  message: ChatMessage;
  showSender: boolean;
  /** Shows "Read" without a number, since there is only one reader. */
  hasOneReader: boolean;
  pending?: boolean;
  onLongPress?: (message: ChatMessage) => void;
  onOpenPhoto: (url: string) => void;
}

function statusOf({mine, readBy}: ChatMessage, hasOneReader: boolean, pending: boolean, t: Translate) {
  if (!mine) return null;
  if (pending) return t('chat.outbox.sending');
  if (readBy === 0) return t('chat.outbox.sent');
  return hasOneReader ? t('chat.read') : t('chat.readBy', {count: readBy});
}

const nameOf = ({mine, sender, fromStaff}: ChatMessage, t: Translate) =>
  mine ? t('chat.you') : (sender?.name ?? t(fromStaff ? 'chat.staff' : 'chat.member'));

export const ChatBubble = memo(function ChatBubble({
  message,
  showSender,
  hasOneReader,
  pending = false,
  onLongPress,
  onOpenPhoto,
}: ChatBubbleProps) {
  const {t} = useT();
  const {mine, body, attachments, pinned, createdAt, sender, fromStaff, replyTo} = message;
  const notice = deletedNotice(message);
  const name = nameOf(message, t);
  const status = statusOf(message, hasOneReader, pending, t);
  const mutedColor = mine ? color.onBrandMuted : color.slate;
  const spoken = [
    `${name}, ${fmtStamp(createdAt)}`,
    pinned && t('chat.a11y.pinned'),
    status?.toLowerCase(),
  ].filter(Boolean);
  const showActions = onLongPress && (() => onLongPress(message));

  return (
    <View style={[styles.row, mine && styles.rowMine, pending && styles.pending]}>
      {!mine && <Avatar name={name} size={34} tone={fromStaff ? 'deep' : 'ink'} />}
      <Pressable
        focusable={false}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={showActions}
        style={mine ? BUBBLE_MINE : BUBBLE_OTHERS}
      >
        {!notice && (
          <Attachments items={attachments} mine={mine} onLongPress={showActions} onOpenPhoto={onOpenPhoto} />
        )}
        <Spoken
          label={`${spoken.join(', ')}: ${notice ?? previewOf(body, attachments)}`}
          style={styles.texts}
        >
          {showSender && !mine && (
            <Txt variant="strongS" color={fromStaff ? color.brandDeep : color.ink2} numberOfLines={1}>
              {[name, sender?.label].filter(Boolean).join(' · ')}
            </Txt>
          )}
          {replyTo && !notice && <QuoteBlock quote={replyTo} mine={mine} />}
          {notice ? (
            <Txt color={mutedColor} style={styles.gone}>
              {notice}
            </Txt>
          ) : (
            body !== '' && (
              <Txt variant="bodyL" selectable style={styles.body}>
                {body}
              </Txt>
            )
          )}
          <View style={[styles.foot, mine && styles.footMine]}>
            {pinned && <Icon name="pin" size={14} color={mutedColor} />}
            <Txt variant="small" color={mutedColor}>
              {[fmtTime(createdAt), status].filter(Boolean).join(' · ')}
            </Txt>
          </View>
        </Spoken>
        {showActions && <MoreButton label={t('chat.a11y.replyAndMore')} onPress={showActions} />}
      </Pressable>
    </View>
  );
});

function QuoteBlock({quote: {senderName, body}, mine}: {quote: Quote; mine: boolean}) {
  const {t} = useT();
  return (
    <View style={[styles.quote, {borderLeftColor: mine ? color.ink : color.brand}]}>
      <Txt variant="strongS" numberOfLines={1}>
        {senderName ?? t('chat.message')}
      </Txt>
      <Txt variant="small" numberOfLines={2}>
        {body || t('chat.photo')}
      </Txt>
    </View>
  );
}

/**
 * Opens the message's actions without a long press. Screen readers always find the button. Others see it only while it
 * has the keyboard's focus.
 */
function MoreButton({label, onPress}: {label: string; onPress: () => void}) {
  const [focused, setFocused] = useState(false);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[styles.more, focused ? styles.moreShown : styles.moreHidden]}
    >
      <Icon name="menu" size={20} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'flex-end', gap: space.s},
  rowMine: {justifyContent: 'flex-end'},
  pending: {opacity: 0.6},
  texts: {gap: space.xs},
  body: {overflowWrap: 'anywhere'} as object,
  gone: {fontStyle: 'italic'},
  foot: {flexDirection: 'row', alignItems: 'center', gap: space.xs},
  footMine: {justifyContent: 'flex-end'},
  quote: {borderLeftWidth: 3, paddingLeft: space.s},
  more: {
    position: 'absolute',
    top: 4,
    right: 4,
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  // The hidden button keeps its full size. Screen readers tap the middle of a button, and would miss one that moves or
  // grows when it gets the focus.
  moreHidden: {opacity: 0, clipPath: 'circle(1px)'} as object,
  moreShown: {backgroundColor: color.white},
});
