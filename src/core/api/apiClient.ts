import {signedInMemberId} from '../session/signedInMemberId';
import {configureAppKey} from '../signing/appKey';
import {accountEndpoints} from './endpoints/account';
import {electionEndpoints} from './endpoints/elections';
import {organisationEndpoints} from './endpoints/organisation';
import {registrationEndpoints} from './endpoints/registration';
import {stationEndpoints} from './endpoints/station';
import {verificationEndpoints} from './endpoints/verification';
import {Pipeline} from './Pipeline';

export {API_BASE_URL as BASE_URL} from '../build/config';
export {ApiError, isForbidden} from './ApiError';
export {LIVE_FRAME_TIMEOUT_MS, mlFetch, mlUnavailable} from './mlServer';

const pipeline = new Pipeline();

/** The one way to the API server: an operation for each endpoint, and `call` for paths without one. */
export const apiClient = Object.assign(pipeline, {
  ...accountEndpoints(pipeline),
  ...electionEndpoints(pipeline),
  ...organisationEndpoints(pipeline),
  ...verificationEndpoints(pipeline),
  ...registrationEndpoints(pipeline),
  ...stationEndpoints(pipeline),
});

configureAppKey({
  post: (path: string, body: object = {}) => pipeline.request('POST', path, body),
  currentUserId: signedInMemberId,
});
