import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {ActivityIndicator} from 'react-native';
import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {useInFront} from '../core/navigation/useInFront';
import {useParams} from '../core/navigation/useParams';
import {useRemote} from '../core/requests/useRemote';
import {useRequest} from '../core/requests/useRequest';
import {useT} from '../i18n';
import {Button, color, FailedState, StateRow, Txt} from '../ui';
import {openNextVoteStep} from './openNextVoteStep';
import {readElections, type StationElectionOption} from './records';
import {StationError, StationPage} from './StationPage';
import './texts';
import {openVote} from './stationVote';

const PILLS = {
  ready: {label: 'station.vote.ready', tone: 'brand'},
  voted: {label: 'station.vote.voted', tone: 'ok'},
} as const;
const CANNOT = {label: 'station.vote.cannot', tone: 'grey'} as const;

/** Lets the officer choose the election in which the confirmed member votes. */
export function StationVoteElectionScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const {member, confirmation} = useParams('StationVoteElection');
  const elections = useRemote(async () => readElections(await apiClient.stationVoteElections(member.id)));
  const openRequest = useRequest();
  const [chosenId, setChosenId] = useState<string | null>(null);
  const {reload} = elections;
  useEffect(() => void reload(), [reload]);

  const open = (option: StationElectionOption) => {
    if (option.state !== 'ready') return;
    void openRequest.send(
      () => {
        setChosenId(option.id);
        return openVote(member, option, confirmation, inFront);
      },
      vote => vote && openNextVoteStep(navigation, vote),
    );
  };
  const requiredChecks = ({needsDocument, needsFace}: StationElectionOption) =>
    needsDocument
      ? t('station.vote.needsFaceId')
      : t(needsFace ? 'station.vote.needsFace' : 'station.vote.needsNone');
  const failure = openRequest.failure ?? (elections.data ? null : elections.error);
  // The server checks the member's code only now. It can be corrected on the page before.
  const isConfirmationRefused = openRequest.failure instanceof ApiError && openRequest.failure.status === 400;

  return (
    <StationPage title={t('station.vote.elections')} subtitle={member.fullName} onBack={navigation.goBack}>
      {elections.data?.map(option => {
        const {label, tone} = PILLS[option.state as keyof typeof PILLS] ?? CANNOT;
        const isReady = option.state === 'ready';
        return (
          <StateRow
            key={option.id}
            state={{label: t(label), tone}}
            icon="ballot-box"
            tone={isReady ? 'green' : 'grey'}
            title={option.title}
            subtitle={isReady ? requiredChecks(option) : option.reason}
            trailing={
              openRequest.busy && chosenId === option.id && <ActivityIndicator color={color.brandDeep} />
            }
            chevron={isReady}
            onPress={() => open(option)}
          />
        );
      })}
      {elections.data?.length === 0 && <Txt>{t('station.vote.none')}</Txt>}
      {/* For a final refusal, a retry couldn't help. `StationError` says why. */}
      {!elections.data &&
        !isFinalRefusal(elections.error) &&
        (elections.error ? (
          <FailedState title={t('station.vote.loadFailed')} onRetry={reload} />
        ) : (
          <ActivityIndicator size="large" color={color.brandDeep} />
        ))}
      <StationError failure={failure} />
      {isConfirmationRefused && (
        <Button variant="secondary" title={t('station.vote.confirmTitle')} onPress={navigation.goBack} />
      )}
    </StationPage>
  );
}
