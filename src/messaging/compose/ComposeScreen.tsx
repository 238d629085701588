import {useEffect} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {useParams} from '../../core/navigation/useParams';
import {asList, asRecord, asText} from '../../core/readers';
import {useRemote} from '../../core/requests/useRemote';
import {useRetryOnError} from '../../core/requests/useRetryWhile';
import {type TextKey, type Translate, useT} from '../../i18n';
import {Card, color, ErrorLine, SectionHeader, space, TextField, TickRow, Txt} from '../../ui';
import {chatApi} from '../chatApi';
import {FormScreen} from '../kit/FormScreen';
import {PeoplePicker} from '../kit/PeoplePicker';
import {MAX_BODY_LENGTH, MAX_SUBJECT_LENGTH} from '../limits';
import {useDraftForm} from '../useDraftForm';
import {useShowCreated} from '../useShowCreated';
import {
  type Area,
  areaKey,
  type Composed,
  type ComposeKind,
  isComplete,
  newConversation,
} from './newConversation';
import '../texts/chat';
import '../texts/compose';

const EMPTY: Composed = {title: '', body: '', people: [], everyone: null, areas: []};

const LEVELS: Record<string, TextKey> = {
  COUNTY: 'chat.area.COUNTY',
  CONSTITUENCY: 'chat.area.CONSTITUENCY',
  WARD: 'chat.area.WARD',
  CENTRE: 'chat.area.CENTRE',
  STATION: 'chat.area.STATION',
};

/** Lets staff start a group, a conversation with one person or an announcement. */
export function ComposeScreen() {
  const {t} = useT();
  const showCreated = useShowCreated('Conversation');
  const {kind: given} = useParams('ChatCompose');
  // A notification may pass anything here.
  const kind = given === 'DIRECT' || given === 'ANNOUNCEMENT' ? given : 'GROUP';
  const form = useDraftForm(`compose.${kind}`, EMPTY, showCreated, 'chat.notDoneErr');
  const allowed = useRemote(async () => readAreas(await chatApi.myAreas()));
  // Staff who may write to everyone do so by default.
  const composed = {...form.fields, everyone: form.fields.everyone ?? allowed.data?.national ?? null};
  const {title, body, people} = composed;
  const isAnnouncement = kind === 'ANNOUNCEMENT';

  const create = () =>
    form.submit((_, key) => chatApi.createConversation(newConversation(kind, composed), key));

  return (
    <FormScreen
      title={t(`chat.compose.${kind}`)}
      action={actionOf(kind, composed, t)}
      icon={kind === 'GROUP' ? 'forward' : 'send'}
      onSend={create}
      isComplete={isComplete(kind, composed)}
      form={form}
    >
      {kind !== 'DIRECT' && (
        <Card padding={space.l}>
          <TextField
            label={t(isAnnouncement ? 'chat.title' : 'chat.name')}
            placeholder={t(isAnnouncement ? 'chat.titlePlaceholder' : 'chat.groupPlaceholder')}
            value={title}
            editable={!form.busy}
            max={MAX_SUBJECT_LENGTH}
            onChangeText={typed => form.set({title: typed})}
            // Otherwise, Android’s keyboards offer "Next", which skips the choice of who gets the announcement.
            returnKeyType={isAnnouncement ? 'done' : undefined}
          />
        </Card>
      )}
      <Card padding={space.l} style={{gap: space.m}}>
        <SectionHeader variant="title" title={t(kind === 'GROUP' ? 'chat.peopleTitle' : 'chat.to')} />
        {isAnnouncement ? (
          <Audience allowed={allowed} composed={composed} onChange={form.set} />
        ) : (
          <PeoplePicker
            selected={people}
            onChange={chosen => form.set({people: chosen})}
            single={kind === 'DIRECT'}
          />
        )}
      </Card>
      <Card padding={space.l}>
        <TextField
          multiline
          label={t(kind === 'GROUP' ? 'chat.firstMessage' : 'chat.message')}
          placeholder={t('chat.writeYourMessage')}
          hint={isAnnouncement ? t('chat.announceHint') : null}
          value={body}
          editable={!form.busy}
          max={MAX_BODY_LENGTH}
          onChangeText={typed => form.set({body: typed})}
        />
      </Card>
    </FormScreen>
  );
}

function actionOf(kind: ComposeKind, {everyone, areas}: Composed, t: Translate) {
  if (kind === 'GROUP') return t('chat.createGroup');
  if (kind === 'DIRECT' || (!everyone && areas.length === 0)) return t('chat.send');
  if (everyone) return t('chat.sendEveryone');
  return t(areas.length === 1 ? 'chat.sendAreas.one' : 'chat.sendAreas.other', {count: areas.length});
}

/** Who may get an announcement from this writer. */
interface AllowedAudience {
  national: boolean;
  areas: Area[];
}

function readAreas(answer: unknown): AllowedAudience {
  const {national, areas} = asRecord(answer);
  const read = asList(areas).map((area): Area => {
    const {level, code, name} = asRecord(area);
    return {level: asText(level), code: asText(code), name: asText(name)};
  });
  return {national: national === true, areas: read.filter(({level}) => level !== 'NATIONAL')};
}

interface AudienceProps {
  allowed: ReturnType<typeof useRemote<AllowedAudience>>;
  composed: Composed;
  onChange: (changes: Partial<Composed>) => void;
}

/** Lets staff choose everyone, or areas that they may write to. */
function Audience({allowed: {data, error, reload}, composed: {everyone, areas}, onChange}: AudienceProps) {
  const {t} = useT();
  useEffect(() => void reload(), [reload]);
  useRetryOnError(error, reload);
  const isChosen = (area: Area) => areas.some(other => areaKey(other) === areaKey(area));
  // While the areas can't be loaded, show those chosen before, so that the writer can remove them.
  const offered = data?.areas ?? areas;

  return (
    <>
      {error ? <ErrorLine text={messageOf(error, t('common.error'))} /> : null}
      {data?.national && (
        <TickRow
          label={t('chat.everyone')}
          ticked={everyone === true}
          onChange={ticked => onChange({everyone: ticked})}
        />
      )}
      {!everyone &&
        offered.map(area => (
          <TickRow
            key={areaKey(area)}
            label={`${area.name} · ${LEVELS[area.level] ? t(LEVELS[area.level]!) : area.level}`}
            ticked={isChosen(area)}
            onChange={ticked =>
              onChange({areas: offered.filter(other => (other === area ? ticked : isChosen(other)))})
            }
          />
        ))}
      {data && !data.national && data.areas.length === 0 && (
        <Txt color={color.slate}>{t('chat.noAreas')}</Txt>
      )}
    </>
  );
}
