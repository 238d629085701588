import {useCallback, useState} from 'react';
import {RefreshControl, useWindowDimensions, View} from 'react-native';
import {OrgMark} from '../../core/organisation/OrgMark';
import {LastUpdatedNote, lastUpdatedText} from '../../core/requests/LastUpdatedNote';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {isInReview, isVerified, type UserProfile} from '../../core/session/UserProfile';
import {UpdateBanner} from '../../core/update/UpdateBanner';
import {selectOutstandingUpdate, useUpdateStore} from '../../core/update/useUpdateStore';
import {useClock} from '../../core/useClock';
import {useT} from '../../i18n';
import {fmtLongDay} from '../../i18n/dates';
import {useChatUnread} from '../../messaging';
import {
  Button,
  color,
  FailedState,
  GuardedSlot,
  ListRow,
  Screen,
  SectionHeader,
  SkeletonCard,
  TopBar,
  Txt,
} from '../../ui';
import {isVerifiedToVote} from '../verifiedToVote';
import {couldNotCheck} from '../voterStatuses';
import {ComingRow} from './ComingRow';
import {DeskMessages} from './DeskMessages';
import {GiveRow} from './GiveRow';
import {HeroCard} from './HeroCard';
import {IdentityLine, MemberCardSection} from './MemberCardSection';
import {helloTo, memberLine} from './memberWords';
import {type NeedItem, needsOf} from './needs';
import {comingElections} from './pickHero';
import {ResultCard} from './ResultCard';
import {Tiles} from './Tiles';
import {useHome} from './useHome';
import {useHomeLinks} from './useHomeLinks';
import '../texts/home';

const MIN_HEIGHT_FOR_NOTES = 700;
const MAX_COMING = 2;
/** The usual height of `HeroCard`, so that the tiles below don't move under a finger once it has loaded. */
const HERO_HEIGHT = 235;

/** The member's home: the one thing that matters now, and links to everything else. */
export function DashboardScreen() {
  const {t} = useT();
  const {height} = useWindowDimensions();
  const [showsUpdate, setShowsUpdate] = useState(false);
  const links = useHomeLinks({showUpdate: useCallback(() => setShowsUpdate(true), [])});
  const user = useAuthStore(session => session.user);
  const update = useUpdateStore(selectOutstandingUpdate);
  const home = useHome();
  const {elections, heroElection, records, giving, latestResult, unread, refreshing, refresh} = home;

  // Comes from the same store as `unread`, with which it is compared. The counts in `home.conversations` may be older.
  const unreadFromDesk = useChatUnread(({chat}) =>
    home.conversations.reduce((sum, {id}) => sum + (chat?.byConversation?.[id] ?? 0), 0),
  );
  const canWrite = useChatUnread(({usesChat}) => usesChat) && user?.organizationId;
  const organisation = orgNameOf(user);
  const unreadTotal = unread && (unread.messages.mine ?? 0) + (unread.tickets.mine ?? 0);
  const appealId = giving?.appeals[0]?.id ?? null;
  const coming = comingElections(home.lastKnownElections).filter(({id}) => id !== heroElection?.id);
  const openLatest = () => (latestResult ? links.election(latestResult.election.id) : links.elections());

  return (
    <Screen
      header={
        <TopBar
          title={organisation ?? 'Quillmere'}
          // "Last updated" is shown in the header: in the page, it would push down what the member may be pressing.
          subtitle={home.outdatedSince ? lastUpdatedText(home.outdatedSince) : memberLine(user)}
          leading={
            <OrgMark
              name={organisation ?? 'Quillmere'}
              brand={user?.organization?.brand}
              logoUrl={user?.organization?.logoUrl}
            />
          }
          bell={{onPress: links.messages, unread: unreadTotal ?? 0}}
          below={
            // On a short phone the update's notes would leave no room for the page.
            update &&
            (update.updateRequired || showsUpdate) && (
              <UpdateBanner update={update} maxNotes={height < MIN_HEIGHT_FOR_NOTES ? 0 : undefined} />
            )
          }
        />
      }
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <Greeting user={user} />
      <GuardedSlot contentKey={heroElection?.id}>
        {elections && (heroElection || !home.isPart) ? (
          <HeroCard
            // With a new card for each election, a double tap doesn't also press the button of the next election.
            key={heroElection?.id}
            election={heroElection}
            participation={(heroElection && records[heroElection.id]?.participation) ?? null}
            raceCount={home.raceCount}
            isVerifiedToVote={isVerifiedToVote(user)}
            identitySent={isVerified(user) || isInReview(user)}
            links={links}
          />
        ) : home.failed ? (
          <FailedState title={t('home.loadElectionsFailed')} onRetry={refresh} />
        ) : (
          <SkeletonCard style={{height: HERO_HEIGHT}} />
        )}
      </GuardedSlot>
      <Tiles
        user={user}
        electionsToVote={home.electionsToVote}
        unread={unreadTotal}
        appealId={appealId}
        isRefreshing={refreshing}
        onResults={openLatest}
        links={links}
      />
      {user && (organisation || user.memberNumber) && <MemberCardSection user={user} />}
      <IdentityLine user={user} />

      <Needs
        items={needsOf(
          {
            elections: elections ?? [],
            records,
            kycStatus: user?.kycStatus,
            unread,
            unreadFromDesk,
            organisation,
            update,
          },
          links,
        )}
        isLoading={!elections && !home.failed}
        isIncomplete={
          home.failed ||
          home.unreadCountsFailed ||
          (elections ?? []).some(({id, status}) => status === 'VOTING_OPEN' && couldNotCheck(records[id]))
        }
        onRetry={refresh}
      />

      {coming.length > 0 && (
        <>
          <SectionHeader
            variant="title"
            title={t('home.coming.title')}
            link={{
              label: t('home.coming.all'),
              accessibilityLabel: t('home.coming.allA11y'),
              onPress: links.elections,
            }}
          />
          <LastUpdatedNote cachedAt={home.cachedAt} />
          {coming.slice(0, MAX_COMING).map(election => (
            <ComingRow key={election.id} election={election} onPress={() => links.election(election.id)} />
          ))}
        </>
      )}

      {latestResult && (
        <>
          <SectionHeader
            variant="title"
            title={t('home.latest.title')}
            link={{
              label: t('home.tile.results'),
              accessibilityLabel: t('home.latest.openA11y'),
              onPress: openLatest,
            }}
          />
          <ResultCard
            result={latestResult}
            hasVoted={records[latestResult.election.id]?.participation === 'voted'}
            onPress={openLatest}
          />
        </>
      )}

      {giving && appealId && (
        <>
          <SectionHeader
            variant="title"
            title={t('home.tile.give')}
            link={{label: t('home.give.yourGifts'), onPress: () => links.give(appealId)}}
          />
          <GiveRow giving={giving} onPress={() => links.give(appealId)} />
        </>
      )}

      {home.conversations.length > 0 && (
        <DeskMessages conversations={home.conversations} user={user} links={links} />
      )}

      <SectionHeader variant="title" title={t('home.help.title')} />
      <Button
        title={t('home.help.write')}
        variant="secondary"
        leadingIcon="message"
        accessibilityHint={organisation ? t('home.help.hintOrg', {name: organisation}) : t('home.help.hint')}
        // The messages page says why she can't write. Otherwise, she would read this only after writing.
        onPress={canWrite ? links.write : links.messages}
      />
    </Screen>
  );
}

function Greeting({user}: {user: UserProfile | null}) {
  const {t} = useT();
  const at = new Date(useClock());
  const [hello, date] = [helloTo(user, at), fmtLongDay(at)];
  const name = user?.fullName || t('home.a11y.memberFallback');
  return (
    <View accessibilityRole="header" accessibilityLabel={t('home.a11y.header', {hello, date, name})}>
      <Txt variant="bodyS" color={color.slate}>
        {date}
      </Txt>
      <Txt variant="h1" numberOfLines={2}>
        {hello}
      </Txt>
    </View>
  );
}

interface NeedsProps {
  items: NeedItem[];
  isLoading: boolean;
  /** True if something couldn't be checked: there may be more to do than the list shows. */
  isIncomplete: boolean;
  onRetry: () => void;
}

function Needs({items, isLoading, isIncomplete, onRetry}: NeedsProps) {
  const {t} = useT();
  if (isLoading || (items.length === 0 && !isIncomplete)) return null;
  return (
    <>
      <SectionHeader variant="title" title={t('home.needs.title')} />
      {items.map(({key, badge, title, subtitle, onPress}) => (
        <ListRow
          key={key}
          size="large"
          {...badge}
          title={title}
          subtitle={subtitle ?? undefined}
          onPress={onPress}
        />
      ))}
      {isIncomplete && (
        <FailedState
          bare
          title={t('home.needs.failedTitle')}
          body={t('home.needs.failedBody')}
          onRetry={onRetry}
        />
      )}
    </>
  );
}
