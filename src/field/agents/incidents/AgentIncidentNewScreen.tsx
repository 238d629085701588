import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {AccessibilityInfo, Alert} from 'react-native';
import {useRequest} from '../../../core/asking/useRequest';
import {nowIso} from '../../../core/clock';
import {useInFront} from '../../../core/ways/useInFront';
import {useStepBack} from '../../../core/ways/useStepBack';
import {useT} from '../../../i18n';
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
import {sendIncident} from '../jobs';
import {tellNotSaved} from '../notSaved';
import {startAgentFollowUps} from '../sentIncidents';
import '../texts/home';
import '../texts/incidents';
import {useOpenedPost, useReport} from '../useAgent';
import {type AgentPostEntry, stationLine} from '../workflow';
import {DraftMediaTiles} from './DraftMediaTiles';
import {
  INCIDENT_CATEGORIES,
  INCIDENT_TEXT_MAX,
  INCIDENT_TITLE_MAX,
  type IncidentCategory,
  incidentTitleOk,
  SEVERITIES,
  type Severity,
} from './incidentRules';

/** Reports a problem at the station. It's saved on the phone and goes by itself. */
export function AgentIncidentNewScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const clearMedia = useAgentStore(store => store.clearMedia);
  useEffect(() => {
    startAgentFollowUps();
    // What was taken for a report that was given up doesn't join the next one.
    return clearMedia;
  }, [clearMedia]);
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
  const {t, tn} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const save = useReport(post);
  const {busy, send} = useRequest();
  const {draftMedia: media, clearMedia} = useAgentStore();
  const [category, setCategory] = useState<string | null>(null);
  const [severity, setSeverity] = useState<Severity>('MEDIUM');
  const [title, setTitle] = useState('');
  const [text, setText] = useState('');
  const isEnlarged = useIsEnlarged();
  const stepBack = () => setCategory(null);
  useStepBack(category !== null, stepBack);

  const choose = (chosen: IncidentCategory) => {
    setCategory(chosen.category);
    setSeverity(chosen.severity);
    setTitle(t(chosen.label));
  };
  if (category === null) {
    return (
      // With a back button of its own: a second tap on the one before would leave, and all that she wrote would be gone.
      <AgentScreen key="what" title={t('agent.inc.report')}>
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

  const submit = () => {
    if (!incidentTitleOk(title)) return;
    const incident = {
      category,
      severity,
      title: title.trim(),
      description: text.trim() || undefined,
      stationCode: posting.station?.code ?? null,
      postingId: posting.id,
      occurredAt: nowIso(),
    };
    void send(
      () => sendIncident(save, electionId, incident, media, stationLine(posting)),
      ({lostMedia}) => {
        if (lostMedia) Alert.alert(t('agent.inc.saved'), tn('agent.inc.lostMedia', lostMedia));
        else AccessibilityInfo.announceForAccessibility(t('agent.inc.saved'));
        if (inFront()) return navigation.dispatch(StackActions.popTo('AgentIncidents'));
        // She has gone elsewhere meanwhile: what has been sent must not stand here for a second time.
        clearMedia();
        setCategory(null);
        setText('');
      },
      tellNotSaved,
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
          disabled={!incidentTitleOk(title)}
          loading={busy}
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
        onChange={setSeverity}
      />
      <TextField
        label={t('agent.inc.titleLabel')}
        value={title}
        max={INCIDENT_TITLE_MAX}
        onChangeText={setTitle}
      />
      <TextField
        multiline
        label={t('agent.inc.what')}
        accessibilityLabel={t('agent.inc.textA11y')}
        placeholder={t('agent.inc.textPlaceholder')}
        value={text}
        max={INCIDENT_TEXT_MAX}
        onChangeText={setText}
      />
      <SectionHeader variant="title" title={t('agent.inc.media')} />
      <DraftMediaTiles />
    </AgentScreen>
  );
}
