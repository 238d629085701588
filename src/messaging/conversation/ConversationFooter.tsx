import {useNavigation} from '@react-navigation/native';
import {now} from '../../core/clock';
import {useT} from '../../i18n';
import {fmtEnglishDateTime} from '../../i18n/dates';
import {ActionButton, color, Txt, WhiteFooter} from '../../ui';
import {UnsentText} from '../kit/UnsentText';
import {WritingBar} from '../kit/WritingBar';
import {previewOf} from '../messageRules';
import type {Conversation, Quote} from '../records';
import type {useMessageField} from '../useMessageField';
import '../texts/chat';
import '../texts/conversation';

interface ConversationFooterProps {
  conversation: Conversation;
  isRemoved: boolean;
  writing: ReturnType<typeof useMessageField<Quote>>;
  onSend: () => void;
  onAttach: () => void;
}

/** Shows the field in which the member writes, or why she can't write. */
export function ConversationFooter({
  conversation,
  isRemoved,
  writing,
  onSend,
  onAttach,
}: ConversationFooterProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const {kind, title, closed, pausedUntil, you} = conversation;
  const cantWrite = (reason: string) => <UnsentText reason={reason} text={writing.text} />;

  if (isRemoved) {
    return (
      <WhiteFooter>
        <UnsentText isNewReason reason={t('chat.out')} text={writing.text} />
      </WhiteFooter>
    );
  }
  if (closed) {
    return (
      <WhiteFooter>
        {cantWrite(t('chat.closedDot'))}
        {kind === 'DESK' && !you.isDesk && (
          <ActionButton
            variant="line"
            leadingIcon="plus"
            title={t('chat.newMessage')}
            onPress={() => navigation.navigate('NewMessage')}
          />
        )}
      </WhiteFooter>
    );
  }
  if (you.canSend) {
    const {about} = writing;
    return (
      <WhiteFooter>
        {pausedUntil && Date.parse(pausedUntil) > now() && (
          <Txt color={color.slate}>
            {t('chat.pausedUntil', {time: fmtEnglishDateTime(pausedUntil, true)})}
          </Txt>
        )}
        <WritingBar
          value={writing.text}
          onChange={writing.setText}
          onSend={onSend}
          canSend={writing.canSend}
          busy={writing.underway !== null}
          error={writing.error}
          placeholder={t('chat.writeMessage')}
          label={you.isDesk ? t('chat.replyAsDesk') : t('chat.messageTo', {name: title})}
          onAttach={onAttach}
          replyTo={
            about && {
              id: about.id,
              name: about.senderName ?? t('chat.messageLower'),
              text: previewOf(about.body),
            }
          }
          onCancelReply={() => writing.setAbout(null)}
        />
      </WhiteFooter>
    );
  }
  return (
    <WhiteFooter>
      {kind === 'ANNOUNCEMENT' ? (
        <ActionButton
          variant="green"
          leadingIcon="message"
          title={t('chat.replyPrivately')}
          onPress={() => navigation.navigate('NewMessage', {subject: t('chat.aboutSubject', {title})})}
        />
      ) : (
        cantWrite(t('chat.onlyStaff'))
      )}
    </WhiteFooter>
  );
}
