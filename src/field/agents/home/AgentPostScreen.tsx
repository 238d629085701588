import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {Linking, StyleSheet, View} from 'react-native';
import {useInFront} from '../../../core/navigation/useInFront';
import {alertFailure} from '../../../core/requests/alertFailure';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useRequest} from '../../../core/requests/useRequest';
import {type TextKey, useT} from '../../../i18n';
import {fmtDate, fmtKenyanTime} from '../../../i18n/dates';
import {fmtNum} from '../../../i18n/numbers';
import {
  ActionHero,
  Card,
  Facts,
  FailedState,
  IconBadge,
  type IconName,
  ListRow,
  PageTitle,
  SectionHeader,
  SkeletonCard,
  space,
  type TILE_TONES,
  Txt,
} from '../../../ui';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {changeRecord, useAgentStore} from '../agentStore';
import {shortRaceName} from '../forms/formRules';
import {monitoringApi} from '../monitoringApi';
import type {PollingStation, StationRace} from '../records';
import '../texts/frame';
import '../texts/home';
import {useAgentPost} from '../useAgent';
import {type AgentPostEntry, checkInLabel, POST_NAMES, postsOf, stationLine} from '../workflow';

/** The agent's posting: where, when, and what to do there. */
export function AgentPostScreen() {
  const {t} = useT();
  const post = useAgentPost();
  const me = useAgentStore(store => store.me);
  const failed = useAgentStore(store => store.failed);
  const load = useAgentStore(store => store.load);
  // The push message about a first posting opens this page before the record has it: "No post yet" would be wrong.
  const [isAnswered, setIsAnswered] = useState(false);
  useRefreshOnFocus(() => load().then(() => setIsAnswered(true)));
  if (!post) {
    return isAnswered && !failed ? (
      <EmptyPage
        title={t('agent.post.title')}
        icon="map-pin"
        reason={t('agent.post.none')}
        body={t('agent.post.noneBody')}
      />
    ) : (
      <AgentScreen title={t('agent.post.title')}>
        {isAnswered ? <FailedState onRetry={load} /> : <SkeletonCard />}
      </AgentScreen>
    );
  }
  const {posting, races} = post;
  const {station} = posting;
  const postName = POST_NAMES[posting.post];
  return (
    <AgentScreen title={t('agent.post.title')}>
      <PageTitle title={stationLine(posting)} line={station ? station.centreName : postName && t(postName)} />
      {!posting.confirmedAt && (
        <AcceptCard key={posting.id} post={post} title={t('agent.post.acceptTitle')} />
      )}
      {postsOf(me)
        .filter(other => !other.posting.confirmedAt && other.posting.id !== posting.id)
        .map(other => (
          <AcceptCard key={other.posting.id} post={other} title={stationLine(other.posting)} />
        ))}
      <PostFacts post={post} />
      {station && station.lat !== null && station.lng !== null && <MapRow station={station} />}
      <SectionHeader variant="title" title={t('common.today')} />
      <Card style={styles.duties}>
        {DUTIES.map(([icon, tone, text], index) => (
          <View key={text} style={styles.duty}>
            <IconBadge icon={icon} tone={tone} size={40} />
            <Txt style={styles.text}>{`${index + 1}. ${t(text)}`}</Txt>
          </View>
        ))}
      </Card>
      {races.length > 0 && <SectionHeader variant="title" title={t('agent.post.racesHere')} />}
      {races.map(race => (
        <RaceRow key={race.race} {...race} />
      ))}
    </AgentScreen>
  );
}

const DUTIES: [IconName, keyof typeof TILE_TONES, TextKey][] = [
  ['map-pin', 'blue', 'agent.post.today1'],
  ['ballot-box', 'green', 'agent.post.today2'],
  ['user-check', 'amber', 'agent.post.today3'],
  ['lock', 'grey', 'agent.post.today4'],
  ['camera', 'green', 'agent.post.today5'],
  ['doc-check', 'violet', 'agent.post.today6'],
  ['sign-out', 'grey', 'agent.post.today7'],
];

interface AcceptCardProps {
  post: AgentPostEntry;
  title: string;
}

function AcceptCard({post: {posting, election}, title}: AcceptCardProps) {
  const {t} = useT();
  const {busy, send} = useRequest();
  const [isAccepted, setIsAccepted] = useState(false);
  const inFront = useInFront();
  const postName = POST_NAMES[posting.post];
  const accept = () =>
    changeRecord(
      () => monitoringApi.confirmPosting(posting.id),
      me => postsOf(me).some(({posting: {id, confirmedAt}}) => id === posting.id && confirmedAt),
    );
  const showFailure = (error: unknown) => {
    if (inFront()) alertFailure(t('agent.post.notAcceptedYet'), error, t('agent.err.unreachable'));
  };
  // If the agent's record couldn't be reloaded, it doesn't show the acceptance yet.
  if (isAccepted) return null;
  return (
    <ActionHero
      chip={t('agent.post.newPost')}
      chipDot={false}
      title={title}
      line={[postName && t(postName), election.name].filter(Boolean).join(' · ')}
      action={{
        label: t('agent.post.accept'),
        icon: 'check',
        loading: busy,
        onPress: () => void send(accept, () => setIsAccepted(true), showFailure),
      }}
    />
  );
}

function PostFacts({post: {posting, election}}: {post: AgentPostEntry}) {
  const {t} = useT();
  const {station, area, confirmedAt, lastCheckIn} = posting;
  const postName = POST_NAMES[posting.post];
  const kindLabel = lastCheckIn && checkInLabel(lastCheckIn.kind);
  const voters = station?.registeredVoters;
  return (
    <Facts
      rows={[
        {label: t('agent.post.post'), value: postName && t(postName)},
        {label: t('agent.post.election'), value: election.name},
        {label: t('agent.post.stationCode'), value: station?.code, mono: true},
        {
          label: t('agent.post.registered'),
          value: typeof voters === 'number' ? t('agent.post.voters', {n: fmtNum(voters)}) : null,
        },
        {label: t('agent.post.area'), value: station ? null : area.name},
        {label: t('agent.post.accepted'), value: fmtDate(confirmedAt)},
        {
          label: t('agent.post.lastCheckIn'),
          value:
            lastCheckIn && `${kindLabel ? t(kindLabel) : lastCheckIn.kind} ${fmtKenyanTime(lastCheckIn.at)}`,
        },
      ]}
    />
  );
}

function MapRow({station: {lat, lng, name}}: {station: PollingStation}) {
  const {t} = useT();
  const place = `${lat},${lng}`;
  return (
    <ListRow
      size="large"
      icon="map-pin"
      tone="blue"
      title={t('agent.post.openMap')}
      subtitle={t('agent.post.findStation')}
      onPress={() =>
        void Linking.openURL(`geo:${place}?q=${place}(${encodeURIComponent(name)})`).catch(() => {})
      }
    />
  );
}

function RaceRow({race, formType, candidates}: StationRace) {
  const {t, tPlural} = useT();
  const navigation = useNavigation();
  const short = shortRaceName(race);
  return (
    <ListRow
      size="large"
      icon="ballot-box"
      tone="green"
      title={short ? t(short) : race}
      subtitle={tPlural('agent.post.raceSub', candidates.length, {form: formType})}
      onPress={() => navigation.navigate('AgentForms')}
    />
  );
}

const styles = StyleSheet.create({
  duties: {gap: space.m},
  duty: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  text: {flex: 1},
});
