import {useIsFocused} from '@react-navigation/native';
import {useEffect} from 'react';
import {RefreshControl} from 'react-native';
import {preloadLineCounter, preloadResizing} from '../../../core/camera/visionBridge';
import {useRefresh} from '../../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {RETRY_PACE, useRetryWhile} from '../../../core/requests/useRetryWhile';
import {useT} from '../../../i18n';
import {canPreload} from '../../../platform/Network';
import {ActionHero, ChoicePills, color, EmptyState, FailedState, SkeletonCard, Txt} from '../../../ui';
import {AgentScreen} from '../AgentScreen';
import {useAgentStore} from '../agentStore';
import '../texts/frame';
import '../texts/home';
import {useAgentJobs, useAgentPost, useHasUnsent} from '../useAgent';
import {type AgentPostEntry, POST_NAMES, postsOf, stationLine} from '../workflow';
import {ApplyCard} from './ApplyCard';
import {agentStatusWords} from './agentStatus';
import {NextStepCard} from './NextStepCard';
import {SendingRow, TaskRows, TrainingRow} from './TaskRows';

/** Loads the code of all report pages early: a phone that hasn't cached the app couldn't load it offline. */
const loadReportPages = () =>
  Promise.all([
    import('../day/AgentCheckInScreen'),
    import('../day/AgentTurnoutScreen'),
    import('../forms/AgentFormsScreen'),
    import('../forms/AgentFormCameraScreen'),
    import('../forms/AgentFormScreen'),
    import('../incidents/AgentIncidentsScreen'),
    import('../incidents/AgentIncidentNewScreen'),
    import('../incidents/AgentMediaCameraScreen'),
    import('./AgentSendingScreen'),
    preloadResizing(),
  ]).catch(() => {});

/** The start page of agent mode, with the next step and a row for each kind of report. */
export function AgentHomeScreen() {
  const {t} = useT();
  const load = useAgentStore(store => store.load);
  const failed = useAgentStore(store => store.failed);
  useRefreshOnFocus(load);
  useRetryWhile(failed, load, RETRY_PACE);
  const {refreshing, refresh} = useRefresh(load);
  return (
    <AgentScreen
      title={t('agent.mode')}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <Content />
    </AgentScreen>
  );
}

function Content() {
  const {t} = useT();
  const me = useAgentStore(store => store.me);
  const failed = useAgentStore(store => store.failed);
  const post = useAgentPost();
  const jobs = useAgentJobs();
  const hasUnsent = useHasUnsent();
  const isPosted = post !== null;
  useEffect(() => {
    if (isPosted) void loadReportPages();
  }, [isPosted]);
  const willPhotograph = Boolean(post?.posting.station);
  useEffect(() => {
    if (willPhotograph && canPreload()) preloadLineCounter();
  }, [willPhotograph]);
  if (me?.agent && post) {
    const posts = postsOf(me);
    return (
      <>
        {failed && (
          <Txt accessibilityRole="alert" color={color.amberInk}>
            {t('agent.home.noSignal')}
          </Txt>
        )}
        <ChooseLivePost post={post} />
        <NextStepCard post={post} jobs={jobs} trainingScore={me.agent.trainingScore} />
        {posts.length > 1 && <PostChoices posts={posts} chosen={post} />}
        <TaskRows post={post} jobs={jobs} trainingScore={me.agent.trainingScore} />
      </>
    );
  }
  return (
    <>
      <WithoutPost />
      {hasUnsent && <SendingRow jobs={jobs} />}
    </>
  );
}

/** Keeps the posting that the agent has seen here as the one she reports for, even if another election goes live. */
function ChooseLivePost({post}: {post: AgentPostEntry}) {
  const choose = useAgentStore(store => store.choose);
  const loading = useAgentStore(store => store.loading);
  const isFocused = useIsFocused();
  // Null before the election is live, because the agent may only be viewing the posting. Also null while the record is
  // loading, because the saved one may be yesterday's.
  const livePostingId = isFocused && !loading && post.election.status === 'LIVE' ? post.posting.id : null;
  useEffect(() => {
    if (livePostingId) choose(livePostingId);
  }, [livePostingId, choose]);
  return null;
}

/** Shown to a member without a posting, or while her record isn't known. */
function WithoutPost() {
  const {t} = useT();
  const {me, failed, unavailable, load} = useAgentStore();
  if (!me) {
    if (unavailable) {
      return <EmptyState icon="officer" title={t('agent.home.offTitle')} body={t('agent.home.offBody')} />;
    }
    return failed ? <FailedState title={t('agent.home.loadFailed')} onRetry={load} /> : <SkeletonCard />;
  }
  return me.agent ? <Application /> : <ApplyCard />;
}

interface PostChoicesProps {
  posts: AgentPostEntry[];
  chosen: AgentPostEntry;
}

/** Lets an agent choose one of her postings by its station. Two at one station also show their election and post. */
function PostChoices({posts, chosen}: PostChoicesProps) {
  const {t} = useT();
  const choose = useAgentStore(store => store.choose);
  const stations = posts.map(({posting}) => stationLine(posting));
  const choices = posts.map(({posting, election}, index) => {
    const station = stations[index]!;
    const isOnlyOne = stations.indexOf(station) === stations.lastIndexOf(station);
    const postName = POST_NAMES[posting.post];
    const more = isOnlyOne ? [] : [election.name, postName && t(postName)];
    const words = [!posting.confirmedAt && t('agent.post.newPost'), station, ...more];
    return {value: posting.id, label: words.filter(Boolean).join(' · ')};
  });
  return (
    <ChoicePills
      compact
      label={t('agent.post.title')}
      choices={choices}
      value={chosen.posting.id}
      onChange={id => choose(id, true)}
    />
  );
}

/** Shows the status of her application to an agent without a posting. */
function Application() {
  const {t} = useT();
  const {agent, elections} = useAgentStore(store => store.me!);
  const {status, trainingScore} = agent!;
  const {title, line} = agentStatusWords(status);
  const isClosed = status === 'REJECTED' || status === 'WITHDRAWN';
  return (
    <>
      <ActionHero chip={t('agent.home.chip')} chipDot={false} title={t(title)} line={t(line)} />
      {elections.length > 0 && !isClosed && <TrainingRow score={trainingScore} />}
    </>
  );
}
