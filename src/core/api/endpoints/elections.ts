import {uuid} from '../../uuid';
import {rejectEmpty} from '../answers';
import type {HttpClient} from '../HttpClient';
import type {IdempotencyKey} from '../IdempotencyKey';
import {query} from './query';

/** An election's id may come from a notification. Encoded, it can't lead to another path. */
const encoded = encodeURIComponent;

const CAST_TIMEOUT_MS = 45_000;

/** Elections, candidates and the ballot. */
export const electionEndpoints = (client: HttpClient) => ({
  getElections: (options?: {page?: number; limit?: number; status?: string; search?: string}) => {
    const {page, limit, status, search} = options ?? {};
    return client.request('GET', `/elections${query({page, limit, status, search})}`).then(rejectEmpty);
  },
  getElectionDetail: (electionId: string) => client.request('GET', `/elections/${encoded(electionId)}`),
  getElectionBallotManifest: (electionId: string) =>
    client.request('GET', `/elections/${encoded(electionId)}/ballot/manifest`),
  getElectionResults: (electionId: string) =>
    client.request('GET', `/elections/${encoded(electionId)}/results`),
  tallyElection: (electionId: string, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', `/elections/${encoded(electionId)}/tally`),
  updateElectionStatus: (electionId: string, status: string, key: IdempotencyKey) =>
    client.callOnce(key, 'PATCH', `/elections/${encoded(electionId)}/status`, {status}),
  getCandidates: (electionId: string, options?: {positionId?: string}) =>
    client
      .request('GET', `/candidates${query({electionId, limit: '100', positionId: options?.positionId})}`)
      .then(rejectEmpty),
  getPositions: (electionId: string) =>
    client.request('GET', `/candidates/positions${query({electionId})}`).then(rejectEmpty),
  castBallot: (electionId: string, ballot: object) =>
    client.call('POST', `/voting/${encoded(electionId)}/cast`, ballot, {
      timeoutMs: CAST_TIMEOUT_MS,
      idempotencyKey: uuid(),
    }),
  getVoterStatus: (electionId: string) => client.request('GET', `/voting/${encoded(electionId)}/status`),
  getVotingStats: (electionId: string) => client.request('GET', `/voting/${encoded(electionId)}/stats`),
  getTurnoutSummary: (electionId: string) =>
    client.request('GET', `/voting/${encoded(electionId)}/turnout-summary`),
});
