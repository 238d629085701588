import {StackActions, useNavigation} from '@react-navigation/native';
import {useRef} from 'react';
import type {TextInput} from 'react-native';
import {useParams} from '../../core/navigation/useParams';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {Button, Card, color, space, TextField, Txt} from '../../ui';
import {chatApi} from '../chatApi';
import {FormScreen} from '../kit/FormScreen';
import {MAX_BODY_LENGTH, MAX_SUBJECT_LENGTH} from '../limits';
import {useChatUnread} from '../unreadCounts';
import {useDraftForm} from '../useDraftForm';
import {useShowCreated} from '../useShowCreated';
import '../texts/chat';
import '../texts/compose';

/** Lets a member write to her organisation's desk. */
export function DeskMessageScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const showCreated = useShowCreated('Conversation');
  const org = useAuthStore(({user}) => orgNameOf(user)) ?? t('chat.yourOrg');
  const usesTickets = useChatUnread(state => state.usesTickets);
  // A notification may pass anything here.
  const {subject: given} = useParams('NewMessage');
  const about = typeof given === 'string' ? given.slice(0, MAX_SUBJECT_LENGTH) : '';
  // Each subject has its own draft, so that text about one announcement isn't sent about another.
  const form = useDraftForm(`desk.${about}`, {subject: about, body: ''}, showCreated);
  const {subject, body} = form.fields;
  const bodyField = useRef<TextInput>(null);

  const send = () => form.submit((_, key) => chatApi.startDesk({subject, body: body.trim()}, key));

  return (
    <FormScreen
      title={t('chat.newMessage')}
      subtitle={t('chat.toOrgPrivate', {org})}
      action={t('chat.send')}
      icon="send"
      onSend={send}
      isComplete={body.trim() !== ''}
      form={form}
    >
      <Txt accessibilityRole="header" variant="h1">
        {t('chat.writeTo', {org})}
      </Txt>
      <Txt color={color.slate}>{t('chat.onlyYouAndStaff')}</Txt>
      <Card padding={space.l} style={{gap: space.l}}>
        <TextField
          label={t('chat.subject')}
          placeholder={t('chat.subjectPlaceholder')}
          value={subject}
          editable={!form.busy}
          max={MAX_SUBJECT_LENGTH}
          onChangeText={typed => form.set({subject: typed})}
          returnKeyType="next"
          onSubmitEditing={() => bodyField.current?.focus()}
        />
        <TextField
          ref={bodyField}
          multiline
          label={t('chat.message')}
          placeholder={t('chat.writeYourMessage')}
          hint={t('chat.neverWrite')}
          value={body}
          editable={!form.busy}
          max={MAX_BODY_LENGTH}
          onChangeText={typed => form.set({body: typed})}
        />
      </Card>
      {usesTickets && (
        <Button
          variant="text"
          title={t('chat.appProblem')}
          onPress={() => navigation.dispatch(StackActions.replace('NewTicket'))}
        />
      )}
    </FormScreen>
  );
}
