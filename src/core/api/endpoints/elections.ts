import {uuid} from '../../uuid';
import type {Pipeline} from '../Pipeline';
import {query} from './query';

const CAST_TIMEOUT_MS = 45_000;

/** Elections, candidates and the ballot. */
export const electionEndpoints = (client: Pipeline) => ({
  getElections: (options?: {page?: number; limit?: number; status?: string; search?: string}) => {
    const {page, limit, status, search} = options ?? {};
    return client.request('GET', `/elections${query({page, limit, status, search})}`);
  },
  getElectionDetail: (electionId: string) => client.request('GET', `/elections/${electionId}`),
  getElectionBallotManifest: (electionId: string) =>
    client.request('GET', `/elections/${electionId}/ballot/manifest`),
  getElectionResults: (electionId: string) => client.request('GET', `/elections/${electionId}/results`),
  tallyElection: (electionId: string) => client.callOnce('POST', `/elections/${electionId}/tally`),
  updateElectionStatus: (electionId: string, status: string) =>
    client.callOnce('PATCH', `/elections/${electionId}/status`, {status}),
  getCandidates: (electionId: string, options?: {positionId?: string}) =>
    client.request('GET', `/candidates${query({electionId, limit: '100', positionId: options?.positionId})}`),
  getPositions: (electionId: string) =>
    client.request('GET', `/candidates/positions?electionId=${electionId}`),
  castBallot: (electionId: string, ballot: object) =>
    client.call('POST', `/voting/${electionId}/cast`, ballot, {
      timeoutMs: CAST_TIMEOUT_MS,
      idempotencyKey: uuid(),
    }),
  getVoterStatus: (electionId: string) => client.request('GET', `/voting/${electionId}/status`),
  getVotingStats: (electionId: string) => client.request('GET', `/voting/${electionId}/stats`),
  getTurnoutSummary: (electionId: string) => client.request('GET', `/voting/${electionId}/turnout-summary`),
});
