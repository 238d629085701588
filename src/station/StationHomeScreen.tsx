import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {ActivityIndicator, Alert, StyleSheet, View} from 'react-native';
import {isForbidden} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {useStepBack} from '../core/navigation/useStepBack';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRemote} from '../core/requests/useRemote';
import {useRequest} from '../core/requests/useRequest';
import {useAuthStore} from '../core/session/session';
import {UpdateBanner} from '../core/update/UpdateBanner';
import {selectMandatoryUpdate, useUpdateStore} from '../core/update/useUpdateStore';
import {type TextKey, useT} from '../i18n';
import {useMoveGuard} from '../platform/letPressesThrough';
import {
  ActionButton,
  Card,
  color,
  FailedState,
  Figure,
  IconBadge,
  type IconName,
  ListRow,
  SearchBox,
  SectionHeader,
  StateRow,
  space,
  Txt,
  useAnnounced,
} from '../ui';
import {findMembers} from './findMembers';
import {readStatus, type StationMemberHit} from './records';
import {StationError, StationPage} from './StationPage';
import {closeStation, forgetTablet} from './stationMode';
import {isRevoked, MIN_SEARCH_LENGTH, memberAction, stationErrorText} from './stationRules';
import {useStationStore} from './stationStore';
import './texts';

const CHECK_STATES: Record<string, TextKey> = {
  PENDING: 'station.state.started',
  DOCUMENT_UPLOADED: 'station.state.inProgress',
  SELFIE_UPLOADED: 'station.state.inProgress',
  PROCESSING: 'station.state.checking',
  MANUAL_REVIEW: 'station.state.reviewers',
  ML_COMPLETE: 'station.state.reviewers',
  COMPLETED: 'station.state.verified',
  REJECTED: 'station.state.rejected',
  FAILED: 'station.state.stopped',
};

const joinWithDots = (...parts: string[]) => parts.filter(Boolean).join(' · ');

/** Lets an officer find the next member. The only page that leads out of station mode. */
export function StationHomeScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const revoked = useStationStore(station => isRevoked(station.keyRefusal));
  const update = useUpdateStore(selectMandatoryUpdate);
  const todayFigures = useRemote(async () => readStatus(await apiClient.stationStatus()));
  const search = useRequest();
  const [query, setQuery] = useState('');
  const [found, setFound] = useState<{query: string; members: StationMemberHit[]} | null>(null);
  // Hides the members found before as soon as another name is typed.
  const members = found?.query === query ? found.members : null;
  useAnnounced(members && (members.map(({fullName}) => fullName).join(', ') || t('station.noMatch')));
  // When a member's check has ended, the search is cleared for the next member.
  useEffect(
    () =>
      useStationStore.subscribe((station, before) => {
        if (before.member && !station.member) {
          setQuery('');
          // The old result may be wrong: after her check, the same member can vote.
          setFound(null);
        }
      }),
    [],
  );
  const {reload} = todayFigures;
  useRefreshOnFocus(reload);

  const leave = () => {
    closeStation();
    navigation.getParent()?.goBack();
  };
  useStepBack(true, leave);
  const signOut = () =>
    Alert.alert(t('station.signOutQ'), t('station.signOutBody'), [
      {text: t('common.cancel'), style: 'cancel'},
      {
        text: t('common.signOut'),
        style: 'destructive',
        onPress: () => {
          closeStation();
          apiClient.signOut();
        },
      },
    ]);
  // This page may replace a member's ballot or receipt just as she taps a button there. "Leave" would open the officer's
  // account to her.
  const buttons = useMoveGuard({whenNew: true});
  const canSearch = query.trim().length >= MIN_SEARCH_LENGTH;
  const find = () => {
    if (!canSearch) return;
    void search.send(async () => ({query, members: await findMembers(query.trim())}), setFound);
  };
  const failure = search.failure ?? (isForbidden(todayFigures.error) && todayFigures.error);

  // With a revoked key the requests go unsigned, and the server's message would only say that a signature is missing.
  const problem = revoked ? t('station.err.notApproved') : stationErrorText(failure);

  return (
    <StationPage
      title={t('station.find')}
      subtitle={user?.fullName && t('station.officerSub', {name: user.fullName})}
      footer={
        <View ref={buttons} style={styles.buttons}>
          <ActionButton variant="line" title={t('station.leave')} onPress={leave} style={styles.button} />
          <ActionButton title={t('common.signOut')} onPress={signOut} style={styles.button} />
        </View>
      }
    >
      {/* Without this, nobody would learn of the update until a member has a ballot that she can't cast. */}
      {update && <UpdateBanner update={update} />}
      {revoked && (
        <Card style={{gap: space.m}}>
          <Txt variant="strong">{t('station.noLonger')}</Txt>
          <Txt>{t('station.askAdmin')}</Txt>
          <ActionButton title={t('station.forget')} onPress={() => void forgetTablet().then(leave)} />
        </Card>
      )}
      <View style={styles.row}>
        <View style={styles.field}>
          <SearchBox
            value={query}
            onChange={typed => {
              setQuery(typed);
              search.cancel();
            }}
            placeholder={t('station.searchPh')}
            accessibilityLabel={t('station.searchA11y')}
            onSubmit={find}
          />
        </View>
        <ActionButton
          variant="green"
          title={t('station.findBtn')}
          accessibilityLabel={t('station.findA11y')}
          loading={search.busy}
          disabled={!canSearch}
          onPress={find}
        />
      </View>
      <StationError text={failure ? problem : ''} />
      {members?.map(member => (
        <MemberRow key={member.id} member={member} />
      ))}
      {members?.length === 0 && <Txt>{t('station.noMatch')}</Txt>}

      <SectionHeader variant="title" title={t('station.today')} />
      {todayFigures.data ? (
        <>
          <View style={styles.row}>
            <Count
              icon="shield-check"
              tone="green"
              count={todayFigures.data.checksToday}
              word={t('station.checks')}
            />
            <Count
              icon="officer"
              tone="violet"
              count={todayFigures.data.mineToday}
              word={t('station.byYou')}
            />
            <Count
              icon="ballot-box"
              tone="blue"
              count={todayFigures.data.votesToday}
              word={t('station.votes')}
            />
          </View>
          {todayFigures.data.recent.map(({sessionId, memberName, memberNumber, status}) => {
            const state = CHECK_STATES[status];
            return (
              <ListRow
                key={sessionId}
                size="large"
                icon="clock"
                tone="grey"
                title={memberName || t('station.member')}
                subtitle={joinWithDots(memberNumber, state ? t(state) : status)}
              />
            );
          })}
        </>
      ) : isFinalRefusal(todayFigures.error) ? (
        // A retry couldn't help.
        <Txt>{t('station.todayFailed')}</Txt>
      ) : todayFigures.error ? (
        <FailedState title={t('station.todayFailed')} onRetry={reload} />
      ) : (
        <ActivityIndicator color={color.brandDeep} />
      )}
      <Txt variant="small" color={color.slate}>
        {t('station.signOutNote')}
      </Txt>
    </StationPage>
  );
}

const PILLS = {
  vote: {label: 'station.votePill', tone: 'ok', icon: 'ballot-box'},
  check: {label: 'station.checkPill', tone: 'brand', icon: undefined},
  blocked: {label: 'station.notHere', tone: 'grey', icon: undefined},
} as const;

function MemberRow({member}: {member: StationMemberHit}) {
  const {t} = useT();
  const navigation = useNavigation();
  const action = memberAction(member);
  const {label, tone, icon} = PILLS[action.kind];
  const reason = action.kind === 'blocked' ? action.reason : '';
  return (
    <StateRow
      state={{label: t(label), tone, icon}}
      icon="user"
      tone={reason ? 'grey' : 'blue'}
      title={member.fullName}
      subtitle={joinWithDots(member.memberNumber, member.phoneHint) || reason}
      chevron={false}
      onPress={() =>
        action.kind === 'blocked'
          ? Alert.alert(member.fullName, reason)
          : navigation.navigate('StationMember', {member, purpose: action.kind})
      }
    />
  );
}

interface CountProps {
  icon: IconName;
  tone: 'green' | 'violet' | 'blue';
  count: number;
  word: string;
}

const Count = ({icon, tone, count, word}: CountProps) => (
  <Card style={styles.count}>
    <IconBadge size={40} icon={icon} tone={tone} />
    <Figure size="m" caption={word}>
      {count}
    </Figure>
  </Card>
);

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.m},
  // Side by side if there is room for both titles.
  buttons: {flexDirection: 'row', flexWrap: 'wrap', gap: space.m},
  button: {flexGrow: 1, minWidth: '45%'},
  field: {flex: 1, minWidth: 0},
  count: {flex: 1, gap: space.s},
});
