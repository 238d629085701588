import {CommonActions, useNavigation} from '@react-navigation/native';
import {useStepBack} from '../core/navigation/useStepBack';
import {useRequest} from '../core/requests/useRequest';
import {useT} from '../i18n';
import {ActionButton, Callout, Txt, useAnnounced} from '../ui';
import {askToCancelVote} from './askToCancelVote';
import {backTo} from './backTo';
import {StationError, StationHead, StationPage} from './StationPage';
import {useStationStore} from './stationStore';
import './texts';
import {handOver} from './stationVote';

/**
 * After the checks, lets the officer hand the tablet to the member, who keeps it until her ballot is cast or given up.
 */
export function StationHandoverScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const vote = useStationStore(station => station.vote);
  const {busy, failure, send} = useRequest();
  const toHome = () => backTo(navigation, 'StationHome');
  const stop = () => askToCancelVote(toHome);
  useStepBack(true, vote ? stop : toHome);
  useAnnounced(vote && t('station.vote.handTitle'));
  if (!vote) {
    return (
      <StationPage title={t('station.vote.handTitle')} onBack={toHome}>
        <Txt>{t('station.check.none')}</Txt>
      </StationPage>
    );
  }
  const handTablet = () =>
    void send(handOver, handed => {
      if (!handed) return;
      const ballot = {name: 'StationBallot', params: {electionId: handed.electionId, station: true}};
      navigation.dispatch(CommonActions.reset({index: 1, routes: [{name: 'StationHome'}, ballot]}));
    });
  return (
    <StationPage
      title={vote.member.fullName}
      subtitle={vote.electionTitle}
      onBack={stop}
      backLabel={t('station.vote.stop')}
      footer={
        <ActionButton variant="green" title={t('station.vote.hand')} loading={busy} onPress={handTablet} />
      }
    >
      <StationHead
        icon="check"
        title={t('station.vote.handTitle')}
        line={t('station.vote.handLine', {name: vote.member.fullName})}
      />
      <Callout>{t('station.vote.codeMeans')}</Callout>
      <StationError failure={failure} />
    </StationPage>
  );
}
