import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {RefreshControl, StyleSheet, View} from 'react-native';
import {lastUpdatedText} from '../../core/requests/LastUpdatedNote';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useShellStore} from '../../core/shell/shellStore';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {
  color,
  EmptyState,
  FailedState,
  GuardedSlot,
  Icon,
  IconButton,
  LongList,
  Screen,
  SearchBox,
  SectionHeader,
  SkeletonCard,
  space,
  TopBar,
  Txt,
} from '../../ui';
import type {ElectionOutline} from '../outline';
import {CountNote} from '../pieces/CountNote';
import type {Election} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {useOwnElections} from '../useOwnElections';
import {askWhetherVerified} from '../verifiedToVote';
import {useVoterRecords} from '../voterStatuses';
import {ComingRow} from './ComingRow';
import {ElectionCard} from './ElectionCard';
import {type ElectionFacts, factsOf} from './facts';
import {electionsToVote, groupElections, search} from './groups';
import {OpenHero} from './OpenHero';
import {useOutlines} from './useOutlines';
import '../texts/elections';
import '../texts/list';

/** The elections of the member: open, coming and closed. */
export function ElectionsScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const organisation = useAuthStore(session => orgNameOf(session.user));
  const unread = useShellStore(shell => shell.unread);
  const {elections, outdatedSince, failed, reload} = useOwnElections();
  const {outlines, reload: reloadOutlines} = useOutlines(elections);
  const load = (atOnce = false) => {
    void askWhetherVerified();
    void useShellStore.getState().refreshUnread(atOnce);
    return Promise.all([reload(), reloadOutlines()]);
  };
  const {refreshing, refresh} = useRefresh(() => load(true));
  useRefreshOnFocus(() => load());
  const [query, setQuery] = useState('');
  const [isSearching, setIsSearching] = useState(false);

  // The search stays while the member reads an election, but not until her next visit to this tab, maybe days later.
  useEffect(
    () =>
      navigation.getParent()?.addListener('blur', () => {
        setIsSearching(false);
        setQuery('');
      }),
    [navigation],
  );

  const isSearchBoxShown = isSearching || query !== '';
  const toggleSearch = () => {
    setIsSearching(!isSearchBoxShown);
    setQuery('');
  };

  const subtitle = organisation
    ? t('elections.list.subtitleOrg', {org: organisation})
    : t('elections.list.subtitle');

  return (
    <Screen
      header={
        <TopBar
          title={t('elections.title')}
          subtitle={outdatedSince ? lastUpdatedText(outdatedSince) : subtitle}
          right={
            <IconButton
              icon={isSearchBoxShown ? 'x' : 'search'}
              accessibilityLabel={t(
                isSearchBoxShown ? 'elections.list.closeSearch' : 'elections.list.search',
              )}
              onPress={toggleSearch}
            />
          }
          bell={{onPress: () => navigation.navigate('Messages'), unread: unread ?? 0}}
        />
      }
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      {isSearchBoxShown && (
        <SearchBox
          value={query}
          onChange={setQuery}
          placeholder={t('elections.list.search')}
          autoFocus={query === ''}
        />
      )}
      {elections ? (
        <Groups elections={elections} outlines={outlines} query={query} onClearSearch={() => setQuery('')} />
      ) : (
        !failed && (
          <>
            <SkeletonCard />
            <SkeletonCard />
          </>
        )
      )}
      {failed && (
        // At the top, this message would push down what the member may be pressing.
        <FailedState title={t('elections.list.loadFailed')} onRetry={refresh} />
      )}
    </Screen>
  );
}

interface GroupsProps {
  elections: Election[];
  outlines: Record<string, ElectionOutline>;
  query: string;
  onClearSearch: () => void;
}

function Groups({elections, outlines, query, onClearSearch}: GroupsProps) {
  const {t, tPlural} = useT();
  const records = useVoterRecords();
  const seesTurnout = useAuthStore(session => canSeeLiveTurnout(session.user?.role));
  const found = search(elections, query);

  if (elections.length === 0) {
    return (
      <EmptyState icon="ballot-box" title={t('elections.list.empty')} body={t('elections.list.emptyBody')} />
    );
  }
  if (found.length === 0) {
    return (
      <EmptyState
        icon="search"
        title={t('elections.list.noMatch')}
        actionLabel={t('elections.list.clearSearch')}
        onAction={onClearSearch}
      />
    );
  }

  const groups = groupElections(found, records);
  const facts = (election: Election) =>
    factsOf(election, outlines[election.id], records[election.id], seesTurnout);
  const [first, ...others] = groups.open.map(facts);
  // This number includes elections that the search hides.
  const countToVote = electionsToVote(elections, records).length;
  const openNote = countToVote
    ? tPlural('elections.list.waiting', countToVote)
    : others.length && groups.open.length;
  return (
    <>
      {first && (
        <>
          <Heading title={t('elections.openNow')} note={openNote} />
          <GuardedSlot contentKey={first.election.id}>
            <OpenHero facts={first} />
          </GuardedSlot>
          {others.map(open => (
            <OpenCard key={open.election.id} facts={open} />
          ))}
        </>
      )}
      {groups.coming.length > 0 && (
        <>
          <Heading title={t('elections.list.coming')} note={groups.coming.length} />
          {groups.coming.map(election => (
            <ComingRow key={election.id} facts={facts(election)} />
          ))}
        </>
      )}
      {groups.closed.length > 0 && (
        <>
          <Heading title={t('elections.list.closed')} note={groups.closed.length} />
          <LongList
            rows={groups.closed}
            keyOf={({id}) => id}
            draw={election => <ElectionCard facts={facts(election)} />}
          />
        </>
      )}
      <View style={styles.foot}>
        <Icon name="receipt" size={20} color={color.slate} />
        <Txt variant="small" color={color.slate} style={styles.footText}>
          {t('elections.list.footNote')}
        </Txt>
      </View>
    </>
  );
}

/**
 * Ignores taps for a moment after a late response has put the open elections in another order: "Vote now" would start
 * the checks for another ballot than the one that the member was about to open.
 */
function OpenCard({facts}: {facts: ElectionFacts}) {
  const card = useMoveGuard({whenNew: true});
  return (
    <View ref={card}>
      <ElectionCard facts={facts} />
    </View>
  );
}

const Heading = ({title, note}: {title: string; note: string | number}) => (
  <SectionHeader variant="title" title={title} right={note !== 0 && <CountNote>{String(note)}</CountNote>} />
);

const styles = StyleSheet.create({
  foot: {flexDirection: 'row', gap: space.s, paddingHorizontal: space.xs, paddingTop: space.s},
  footText: {flex: 1},
});
