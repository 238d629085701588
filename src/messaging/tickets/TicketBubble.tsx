import type {Ref} from 'react';
import {StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {fmtTime} from '../../i18n/dates';
import {color, Spoken, space, Txt} from '../../ui';
import {Avatar} from '../kit/Avatar';
import {BUBBLE_MINE, BUBBLE_OTHERS} from '../kit/bubbles';
import {fmtStamp} from '../times';
import type {TicketMessage} from './records';
import '../texts/chat';
import '../texts/tickets';

interface TicketBubbleProps {
  message: TicketMessage;
  pending?: boolean;
  ref?: Ref<View>;
}

export function TicketBubble({message, pending = false, ref}: TicketBubbleProps) {
  const {t} = useT();
  const {mine, authorName, body, createdAt} = message;
  const when = pending ? t('chat.sendingLower') : fmtStamp(createdAt);
  return (
    <View ref={ref} style={[styles.row, mine && styles.mine, pending && {opacity: 0.6}]}>
      {!mine && <Avatar name={authorName} size={34} />}
      <Spoken
        label={`${mine ? t('chat.you') : authorName}, ${when}: ${body}`}
        style={mine ? BUBBLE_MINE : BUBBLE_OTHERS}
      >
        <Txt variant="bodyL" selectable style={{overflowWrap: 'anywhere'} as object}>
          {body}
        </Txt>
        <Txt variant="small" color={mine ? color.onBrandMuted : color.slate} align={mine ? 'right' : 'left'}>
          {pending ? t('chat.sendingDots') : fmtTime(createdAt)}
        </Txt>
      </Spoken>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'flex-end', gap: space.s, scrollMargin: space.l} as ViewStyle,
  mine: {justifyContent: 'flex-end'},
});
