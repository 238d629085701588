import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {AccessibilityInfo, Alert} from 'react-native';
import {nowIso} from '../../../core/clock';
import {useInFront} from '../../../core/navigation/useInFront';
import {useStepBack} from '../../../core/navigation/useStepBack';
import {useRequest} from '../../../core/requests/useRequest';
import {currentOwner, isCurrentOwner} from '../../../core/session/WorkOwner';
import {useT} from '../../../i18n';
import {SHORT_GUARD_MS} from '../../../platform/doubleTapGuard';
import {useLeaveGuard} from '../../../platform/LeaveGuard';
import {
  ActionButton,
  ChoicePills,
  PageTitle,
  SectionHeader,
  TextField,
  Tile,
  TileGrid,
  Txt,
  useIsEnlarged,
} from '../../../ui';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {useAgentStore} from '../agentStore';
import {alertNotSaved} from '../alertNotSaved';
import {sendIncident} from '../jobs';
import {rememberSentIncidents} from '../sentIncidents';
import '../texts/day';
import '../texts/home';
import '../texts/incidents';
import {useOpenedPost, useReport} from '../useAgent';
import {type AgentPostEntry, postsOf, stationLine} from '../workflow';
import {DraftMediaTiles} from './DraftMediaTiles';
import {useIncidentDraft} from './incidentDraft';
import {
  INCIDENT_CATEGORIES,
  type IncidentCategory,
  isIncidentTitleValid,
  MAX_INCIDENT_TEXT_LENGTH,
  MAX_INCIDENT_TITLE_LENGTH,
  SEVERITIES,
  type Severity,
} from './incidentRules';

/** Lets an agent report a problem. The report is saved on the phone and sent by the queue. */
export function AgentIncidentNewScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  useEffect(rememberSentIncidents, []);
  return post ? (
    <Report post={post} />
  ) : (
    <EmptyPage
      title={t('agent.inc.report')}
      icon="alert"
      reason={t('agent.post.none')}
      body={t('agent.inc.noneBody')}
    />
  );
}

function Report({post}: {post: AgentPostEntry}) {
  const {electionId, posting} = post;
  const {t, tPlural} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const save = useReport(post);
  const {send} = useRequest();
  const {me, draftMedia: media, clearMedia} = useAgentStore();
  const {latest, currentDraft, saveDraft, editDraft, clearDraft} = useIncidentDraft();
  const draft = latest?.postingId === posting.id ? latest : null;
  /** When the agent went back to the categories; null while she fills in the report. */
  const [choosingSince, setChoosingSince] = useState(() => {
    // She may have chosen the category hours ago, and now report something else.
    const hasOnlyChosen = draft?.isUntouched && !draft.isSending && !media.length;
    return hasOnlyChosen ? performance.now() : null;
  });
  const isChoosing = !draft || choosingSince !== null;
  const isEnlarged = useIsEnlarged();
  // Only the text outlives a reload.
  useLeaveGuard(media.length > 0);

  const clear = () => {
    clearDraft();
    clearMedia();
  };
  const begin = ({category, severity, label}: IncidentCategory) => {
    // Photos and videos taken for another posting must not join this report.
    if (!draft) clearMedia();
    saveDraft({
      ...(draft ?? {text: '', isUntouched: true}),
      postingId: posting.id,
      category,
      severity,
      title: t(label),
    });
    setChoosingSince(null);
  };
  const choose = (entry: IncidentCategory) => {
    const isEmpty = !latest || latest.isSending || (latest.isUntouched && !media.length);
    if (draft || isEmpty) return begin(entry);
    // The phone keeps one report, and the agent hasn't sent the one for her other station.
    const other = postsOf(me).find(({posting}) => posting.id === latest.postingId);
    const about = [latest.title, other && stationLine(other.posting)].filter(Boolean).join(' · ');
    Alert.alert(t('agent.sending.clearTitle'), about, [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('common.delete'), style: 'destructive', onPress: () => begin(entry)},
    ]);
  };
  const stepBack = () => {
    if (!isChoosing) return setChoosingSince(performance.now());
    // A double tap on Back must not delete what the agent has written.
    if (choosingSince !== null && performance.now() - choosingSince < SHORT_GUARD_MS) return;
    if (draft) clear();
    navigation.goBack();
  };
  useStepBack(draft !== null, stepBack);
  if (isChoosing) {
    return (
      // The key makes a new back button, which ignores the second tap of a double tap: it would delete the report.
      <AgentScreen key="what" title={t('agent.inc.report')} onBack={stepBack}>
        <PageTitle title={t('agent.inc.what')} line={stationLine(posting)} />
        <TileGrid columns={isEnlarged ? 1 : 3}>
          {INCIDENT_CATEGORIES.map(entry => (
            <Tile
              wraps
              key={entry.category}
              label={t(entry.label)}
              icon={entry.icon}
              tone={entry.tone}
              onPress={() => choose(entry)}
            />
          ))}
        </TileGrid>
      </AgentScreen>
    );
  }

  const {category, severity, title, text, isSending} = draft;
  const submit = () => {
    if (!isIncidentTitleValid(title)) return;
    const incident = {
      category,
      severity,
      title: title.trim(),
      description: text.trim() || undefined,
      stationCode: posting.station?.code ?? null,
      postingId: posting.id,
      occurredAt: nowIso(),
    };
    const owner = currentOwner();
    void send(
      async () => {
        saveDraft({...draft, isSending: true});
        const {lostMedia} = await sendIncident(save, electionId, incident, media, stationLine(posting)).catch(
          failure => {
            const written = currentDraft();
            if (written?.isSending) saveDraft({...written, isSending: false});
            throw failure;
          },
        );
        if (!isCurrentOwner(owner)) return;
        if (lostMedia) Alert.alert(t('agent.inc.saved'), tPlural('agent.inc.lostMedia', lostMedia));
        else AccessibilityInfo.announceForAccessibility(t('agent.inc.saved'));
        if (inFront()) navigation.dispatch(StackActions.popTo('AgentIncidents'));
        // Clear the report even if the agent has left the page. If she has begun a new report by now, keep it.
        if (currentDraft()?.isSending) clear();
      },
      undefined,
      alertNotSaved,
    );
  };
  return (
    <AgentScreen
      page="details"
      title={t('agent.inc.report')}
      onBack={stepBack}
      footer={
        <ActionButton
          variant="green"
          leadingIcon="send"
          title={t('common.send')}
          disabled={!isIncidentTitleValid(title)}
          loading={isSending}
          onPress={submit}
        />
      }
    >
      <Txt variant="strong">{stationLine(posting)}</Txt>
      <SectionHeader variant="title" title={t('agent.inc.howBad')} />
      <ChoicePills
        label={t('agent.inc.howBad')}
        choices={Object.entries(SEVERITIES).map(([value, label]) => ({
          value: value as Severity,
          label: t(label),
        }))}
        value={severity}
        onChange={severity => editDraft({severity})}
      />
      <TextField
        label={t('agent.inc.titleLabel')}
        value={title}
        editable={!isSending}
        max={MAX_INCIDENT_TITLE_LENGTH}
        onChangeText={title => editDraft({title})}
      />
      <TextField
        multiline
        label={t('agent.inc.what')}
        accessibilityLabel={t('agent.inc.textA11y')}
        placeholder={t('agent.inc.textPlaceholder')}
        value={text}
        editable={!isSending}
        max={MAX_INCIDENT_TEXT_LENGTH}
        onChangeText={text => editDraft({text})}
      />
      <SectionHeader variant="title" title={t('agent.inc.media')} />
      <DraftMediaTiles />
    </AgentScreen>
  );
}
