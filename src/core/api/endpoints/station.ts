import {rejectEmpty} from '../answers';
import type {HttpClient} from '../HttpClient';
import {type FilePart, multipart} from '../multipart';

/** The requests of a polling station's tablet. While a station is open, its own key signs them. */
export const stationEndpoints = (client: HttpClient) => {
  const signed = (path: string, body: object, timeoutMs?: number) =>
    client.call('POST', path, body, {sign: true, timeoutMs});
  const checkPath = (checkId: string) => `/station/vote/checks/${checkId}`;

  return {
    stationEnrolChallenge: (code: string) => client.request('POST', '/station/enrol/challenge', {code}),
    stationEnrol: (body: {code: string; challenge: string; chain: unknown}) =>
      client.request('POST', '/station/enrol', body).then(rejectEmpty),
    stationStatus: () => signed('/station/status', {}),
    stationSearch: (search: string) => signed('/station/members/search', {query: search}).then(rejectEmpty),
    stationSendCode: (memberId: string) => signed(`/station/members/${memberId}/code`, {}, 20_000),
    stationStart: (memberId: string, confirmation: unknown) =>
      signed('/station/sessions', {memberId, confirmation}, 30_000),
    stationVoteElections: (memberId: string) =>
      signed('/station/vote/elections', {memberId}).then(rejectEmpty),
    stationVoteOpen: (body: {memberId: string; electionId: string; confirmation: unknown}) =>
      signed('/station/vote/checks', body, 20_000),
    stationVoteFace: async (checkId: string, photoUri: string) => {
      const selfie: FilePart = {uri: photoUri, type: 'image/jpeg', name: 'station-face.jpg'};
      return client
        .uploadFile(`${checkPath(checkId)}/face`, multipart({selfie}), {
          fields: {},
          file: {fieldname: 'selfie', uri: photoUri},
        })
        .then(rejectEmpty);
    },
    stationVoteDocument: async (checkId: string, photoUri: string) => {
      const front: FilePart = {uri: photoUri, type: 'image/jpeg', name: 'station-id-front.jpg'};
      return client
        .uploadFile(`${checkPath(checkId)}/document`, multipart({front}), {
          fields: {},
          files: [{fieldname: 'front', uri: photoUri}],
        })
        .then(rejectEmpty);
    },
    stationVoteHandover: (checkId: string) => signed(`${checkPath(checkId)}/handover`, {}, 20_000),
    stationVoteCancel: (checkId: string) => signed(`${checkPath(checkId)}/cancel`, {}),
    stationVoteCast: (electionId: string, stationToken: string, ballot: object) =>
      signed(`/station/vote/${electionId}/cast`, {...ballot, stationToken}, 45_000).then(rejectEmpty),
  };
};
