import {signedInMemberId} from '../session/signedInMemberId';
import {configureAppKey} from '../signing/appKey';
import {accountEndpoints} from './endpoints/account';
import {electionEndpoints} from './endpoints/elections';
import {organisationEndpoints} from './endpoints/organisation';
import {registrationEndpoints} from './endpoints/registration';
import {stationEndpoints} from './endpoints/station';
import {verificationEndpoints} from './endpoints/verification';
import {HttpClient} from './HttpClient';

export {API_BASE_URL as BASE_URL} from '../build/config';
export {ApiError, isForbidden} from './ApiError';
export {LIVE_FRAME_TIMEOUT_MS, mlFetch, mlUnavailable} from './mlServer';

const httpClient = new HttpClient();

/** The one way to the API server: an operation for each endpoint, and `call` for paths without one. */
export const apiClient = Object.assign(httpClient, {
  ...accountEndpoints(httpClient),
  ...electionEndpoints(httpClient),
  ...organisationEndpoints(httpClient),
  ...verificationEndpoints(httpClient),
  ...registrationEndpoints(httpClient),
  ...stationEndpoints(httpClient),
});

configureAppKey({
  post: (path: string, body: object = {}) => httpClient.request('POST', path, body),
  currentUserId: signedInMemberId,
});
