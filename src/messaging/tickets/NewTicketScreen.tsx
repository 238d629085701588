import {apiClient} from '../../core/api/apiClient';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {ChoiceList, ChoicePills, color, SectionHeader, TextField, Txt} from '../../ui';
import {FormScreen} from '../kit/FormScreen';
import {MAX_BODY_LENGTH, MAX_SUBJECT_LENGTH} from '../limits';
import {useDraftForm} from '../useDraftForm';
import {useShowCreated} from '../useShowCreated';
import {categoryWord, MEMBER_CATEGORIES, MEMBER_PRIORITIES, priorityWord} from './records';
import '../texts/chat';
import '../texts/compose';
import '../texts/tickets';

const MIN_SUBJECT_LENGTH = 3;

/** Lets a member open a support ticket. */
export function NewTicketScreen() {
  const {t} = useT();
  const showCreated = useShowCreated('TicketDetail');
  const org = useAuthStore(({user}) => orgNameOf(user)) ?? t('chat.yourOrg');
  const form = useDraftForm(
    'new ticket',
    {subject: '', category: 'VOTING', priority: 'MEDIUM', body: ''},
    showCreated,
    'chat.tk.notSubmitted',
  );
  const {subject, category, priority, body} = form.fields;
  const toQuillmere = category === 'PLATFORM';
  const isShort = subject.trim().length < MIN_SUBJECT_LENGTH;

  const submit = () =>
    form.submit((_, key) =>
      apiClient.supportCreateTicket({subject: subject.trim(), category, priority, body: body.trim()}, key),
    );

  return (
    <FormScreen
      title={t('chat.tk.openTitle')}
      subtitle={toQuillmere ? t('chat.tk.toQm') : t('chat.tk.toOrgDesk', {org})}
      action={t('chat.tk.submit')}
      icon="forward"
      onSend={submit}
      isComplete={!isShort && body.trim() !== ''}
      form={form}
    >
      <Txt accessibilityRole="header" variant="h1">
        {t('chat.tk.whatsWrong')}
      </Txt>
      <Txt color={color.slate}>{t(toQuillmere ? 'chat.tk.goesToQm' : 'chat.tk.goesToOrg', {org})}</Txt>
      <TextField
        label={t('chat.subject')}
        placeholder={t('chat.tk.subjectPlaceholder')}
        hint={subject && isShort ? t('chat.tk.atLeast', {count: MIN_SUBJECT_LENGTH}) : null}
        value={subject}
        editable={!form.busy}
        max={MAX_SUBJECT_LENGTH}
        onChangeText={typed => form.set({subject: typed})}
        // Otherwise, Android’s keyboards offer "Next", which skips the choices below.
        returnKeyType="done"
      />
      <SectionHeader variant="title" title={t('chat.tk.about')} />
      <ChoicePills
        compact
        label={t('chat.tk.category')}
        choices={MEMBER_CATEGORIES.map(code => ({value: code, label: categoryWord(t, code)}))}
        value={category}
        onChange={chosen => form.set({category: chosen})}
      />
      <SectionHeader variant="title" title={t('chat.tk.howUrgent')} />
      <ChoiceList
        label={t('chat.tk.priority')}
        choices={MEMBER_PRIORITIES.map(([code, hint]) => ({
          value: code as string,
          label: priorityWord(t, code),
          line: t(hint),
        }))}
        value={priority}
        onChange={chosen => form.set({priority: chosen})}
      />
      <TextField
        multiline
        label={t('chat.tk.tellUs')}
        placeholder={t('chat.tk.tellUsPlaceholder')}
        hint={t('chat.tk.neverInclude')}
        value={body}
        editable={!form.busy}
        max={MAX_BODY_LENGTH}
        onChangeText={typed => form.set({body: typed})}
      />
    </FormScreen>
  );
}
