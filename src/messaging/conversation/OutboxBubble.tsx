import {ActivityIndicator, Alert, Image, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Button, color, Icon, Spoken, space, Txt} from '../../ui';
import {BUBBLE_MINE} from '../kit/bubbles';
import {DocumentLine, photoHeight} from './Attachments';
import {isPdf, type OutboxItem} from './outbox';
import '../texts/conversation';

const ICONS = {saved: 'clock', refused: 'alert'} as const;

interface OutboxBubbleProps {
  item: OutboxItem;
  onRetry: () => void;
  onDiscard: (item: OutboxItem) => void;
}

/** Shows a photo or PDF that isn't in the conversation yet, and whether it is saved, being sent or refused. */
export function OutboxBubble({item, onRetry, onDiscard}: OutboxBubbleProps) {
  const {t} = useT();
  const {file, body, status, error} = item;
  const label = t(`chat.outbox.${status}`);
  const isRefused = status === 'refused';
  const notAccepted = t(isPdf(file) ? 'chat.outbox.pdfRefused' : 'chat.outbox.photoRefused');
  const reason = isRefused ? error || notAccepted : error;
  const what = isPdf(file)
    ? t('chat.outbox.a11yPdf', {name: file.name, label})
    : t('chat.outbox.a11yPhoto', {label});
  const ink = isRefused ? color.signalDeep : color.ink;
  // The phone has no other copy of the caption, nor of a photo taken here. And "Delete" comes where "Send now" was.
  const confirmDeleting = () =>
    Alert.alert(t('chat.deleteQ'), undefined, [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('common.delete'), style: 'destructive', onPress: () => onDiscard(item)},
    ]);
  return (
    <View style={styles.row}>
      <View style={[styles.bubble, isRefused && {backgroundColor: color.negSoft}]}>
        <Spoken label={[what, reason].filter(Boolean).join('. ')} style={styles.content}>
          {isPdf(file) ? (
            <View style={styles.document}>
              <DocumentLine name={file.name || 'PDF'} />
            </View>
          ) : (
            file.uri !== '' && <Image source={{uri: file.uri}} style={styles.photo} />
          )}
          {body !== '' && <Txt variant="bodyL">{body}</Txt>}
          <View style={styles.status}>
            {status === 'sending' ? (
              <ActivityIndicator size="small" color={ink} />
            ) : (
              <Icon name={ICONS[status]} size={16} color={ink} />
            )}
            <Txt variant="strongS" color={ink}>
              {label}
            </Txt>
          </View>
          {isRefused && (
            <Txt variant="small" color={ink} align="right">
              {reason}
            </Txt>
          )}
        </Spoken>
        {status === 'saved' && error && (
          <Button
            variant="text"
            title={t('chat.outbox.sendNow')}
            onPress={onRetry}
            style={styles.button}
            full={false}
          />
        )}
        {isRefused && (
          <Button
            variant="text"
            title={t('common.delete')}
            onPress={confirmDeleting}
            style={styles.button}
            full={false}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', justifyContent: 'flex-end'},
  bubble: BUBBLE_MINE,
  content: {gap: 6},
  document: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  photo: {width: 230, height: photoHeight(null, null), maxWidth: '100%', borderRadius: 14, opacity: 0.85},
  status: {flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: space.xs},
  button: {alignSelf: 'flex-end'},
});
