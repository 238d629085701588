import {useState} from 'react';
import {AccessibilityInfo, Alert} from 'react-native';
import {now} from '../../core/clock';
import {useInFront} from '../../core/navigation/useInFront';
import {alertFailure} from '../../core/requests/alertFailure';
import {useIdempotencyKey} from '../../core/requests/useIdempotencyKey';
import {type TextKey, useT} from '../../i18n';
import {Clipboard} from '../../platform/Clipboard';
import {chatApi} from '../chatApi';
import {ActionSheet, type SheetOption} from '../kit/ActionSheet';
import {canDeleteOwn, deletedNotice, previewOf} from '../messageRules';
import {type ChatMessage, type Conversation, readMessage} from '../records';
import '../texts/chat';
import '../texts/conversation';

/** The reasons are sent in English, for the moderators. The member sees the labels. */
const REPORT_REASONS: [reason: string, label: TextKey][] = [
  ['Abuse or threats', 'chat.report.abuse'],
  ['Spam', 'chat.report.spam'],
  ['False information', 'chat.report.false'],
  ['Something else', 'chat.report.other'],
];

interface MessageActionsProps {
  /** The message that was long-pressed; null if there is none. */
  message: ChatMessage | null;
  conversation: Conversation;
  mayWrite: boolean;
  onClose: () => void;
  onReply: (message: ChatMessage) => void;
  upsertMessage: (message: ChatMessage) => void;
  refresh: () => void;
}

/** Offers what the member can do with one message. */
export function MessageActions({
  message,
  conversation,
  mayWrite,
  onClose,
  onReply,
  upsertMessage,
  refresh,
}: MessageActionsProps) {
  const {t} = useT();
  const inFront = useInFront();
  const [reportedMessage, setReportedMessage] = useState<ChatMessage | null>(null);
  const idempotencyKey = useIdempotencyKey();
  const {canManage, canModerate} = conversation.you;

  const showFailure = (title: string) => (error: unknown) => {
    if (inFront()) alertFailure(title, error, t('common.error'));
  };
  /** Shows the changed message at once. `refresh` updates pinned messages, which load with the conversation. */
  const change = async (request: Promise<unknown>) => {
    try {
      const changed = readMessage(await request);
      if (changed) upsertMessage(changed);
    } catch (error) {
      showFailure(t('chat.notDone'))(error);
    }
    refresh();
  };

  const copy = (text: string) =>
    Clipboard.setString(text).then(
      () => AccessibilityInfo.announceForAccessibility(t('common.copied')),
      // The browser’s own reason is in English, and for developers.
      () => Alert.alert(t('chat.notDone')),
    );

  const confirmDeleting = ({id, mine}: ChatMessage) => {
    const verb = t(mine ? 'common.delete' : 'chat.remove');
    Alert.alert(t(mine ? 'chat.deleteQ' : 'chat.removeQ'), t('chat.deleteBody'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: verb, style: 'destructive', onPress: () => void change(chatApi.deleteMessage(id))},
    ]);
  };

  const optionsFor = (selected: ChatMessage): SheetOption[] => {
    if (deletedNotice(selected)) return [];
    const {id, mine, pinned, body} = selected;
    const options: (SheetOption | false)[] = [
      mayWrite && {label: t('chat.reply'), icon: 'reply', onPress: () => onReply(selected)},
      // A long press, which would select the text in the bubble, opens this sheet instead.
      body.trim() !== '' && {label: t('common.copy'), icon: 'copy', onPress: () => void copy(body)},
      (canManage || canModerate) && {
        label: t(pinned ? 'chat.unpin' : 'chat.pin'),
        icon: 'pin',
        onPress: () => void change(pinned ? chatApi.unpinMessage(id) : chatApi.pinMessage(id)),
      },
      (canModerate || canDeleteOwn(selected, now())) && {
        label: t(mine ? 'common.delete' : 'chat.remove'),
        icon: 'trash',
        destructive: true,
        onPress: () => confirmDeleting(selected),
      },
      !mine && {
        label: t('chat.reportAction'),
        icon: 'flag',
        destructive: true,
        onPress: () => setReportedMessage(selected),
      },
    ];
    return options.filter(option => option !== false);
  };

  const report = (reason: string) => {
    if (!reportedMessage) return;
    chatApi.reportMessage(reportedMessage.id, reason, idempotencyKey).then(
      () => {
        if (inFront()) Alert.alert(t('chat.reported'), t('chat.reportedBody'));
      },
      showFailure(t('chat.outbox.refused')),
    );
  };

  return (
    <>
      <ActionSheet
        visible={message !== null}
        title={t('chat.message')}
        about={message ? (deletedNotice(message) ?? previewOf(message.body, message.attachments)) : ''}
        options={message ? optionsFor(message) : []}
        onClose={onClose}
      />
      <ActionSheet
        visible={reportedMessage !== null}
        title={t('chat.whyReport')}
        options={REPORT_REASONS.map(([reason, label]) => ({
          label: t(label),
          icon: 'flag',
          onPress: () => report(reason),
        }))}
        onClose={() => setReportedMessage(null)}
      />
    </>
  );
}
