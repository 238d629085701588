import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import type {CastBody} from '../elections';
import {tr} from '../i18n';
import {type Outcome, readCastResult, type Urn} from '../voting';
import '../voting/texts/ballot';
import {stationErrorText} from './stationRules';
import {useStationStore} from './stationStore';
import {finishVote} from './voteCheck';

/**
 * Takes the ballot that a member marks on the tablet. Its token is good for one ballot, so that after a lost answer the
 * same ballot goes out again: the server then tells the codes of the first time.
 */
export function stationUrn(electionId: string): Urn {
  let sent: CastBody | null = null;

  async function cast(ballot: CastBody): Promise<Outcome> {
    const token = useStationStore.getState().vote?.token;
    if (!token) return {state: 'notCast', message: tr('elections.ballot.submitFailed')};
    sent = ballot;
    try {
      const receipt = readCastResult(await apiClient.stationVoteCast(electionId, token, ballot));
      finishVote();
      return {state: 'recorded', receipt};
    } catch (error) {
      const hadAnswer = error instanceof ApiError && error.status > 0;
      return hadAnswer ? {state: 'notCast', message: stationErrorText(error)} : {state: 'unknown'};
    }
  }

  return {cast, lookAgain: async () => (sent ? cast(sent) : {state: 'unknown'})};
}
