import {ApiError, apiClient} from '../core/api/apiClient';
import {asRecord, asText} from '../core/readers';
import {rememberNonce, stationKeyModule} from '../core/signing/appKey';
import {tr} from '../i18n';
import {AsyncStorage} from '../platform/AsyncStorage';
import {normaliseCode} from './enrolmentCode';
import {readEnrolment, type StationEnrolment} from './records';
import {useApproval, useStationStore} from './stationStore';
import './texts';

export const STATION_STORAGE_KEY = 'quillmere.station.v1';

/** Returns the stored approval, or null if it can't be used. */
function readStored(text: string | null) {
  const stored = readEnrolment(asRecord(text));
  return stored.keyId && stored.alias && stored.organizationId ? stored : null;
}

/** Returns the tablet's stored approval, or null if its key is no longer on the tablet. Reads the storage only once. */
export async function loadEnrolment(): Promise<StationEnrolment | null> {
  const known = useApproval.getState();
  if (known.loaded) return known.enrolment;
  let enrolment = readStored(await AsyncStorage.getItem(STATION_STORAGE_KEY).catch(() => null));
  if (enrolment) {
    const {alias} = enrolment;
    const hasKey = await stationKeyModule()
      ?.getStationKeyStatus()
      .then(
        status => status.exists && status.alias === alias,
        () => true,
      );
    if (hasKey === false) enrolment = null;
  }
  useApproval.setState({enrolment, loaded: true});
  return enrolment;
}

export async function saveEnrolment(enrolment: StationEnrolment | null) {
  useApproval.setState({enrolment});
  useStationStore.getState().setKeyRefusal(null);
  const stored = enrolment
    ? AsyncStorage.setItem(STATION_STORAGE_KEY, JSON.stringify(enrolment))
    : AsyncStorage.removeItem(STATION_STORAGE_KEY);
  await stored.catch(() => {});
}

/** Makes a key for this tablet and has it approved with a code from the organisation. */
export async function enrolTablet(typed: string): Promise<StationEnrolment> {
  const code = normaliseCode(typed);
  if (!code) throw new ApiError(tr('station.err.codeFormat'), 0, 'station_code_format');
  const keys = stationKeyModule();
  if (!keys) throw new ApiError(tr('station.lock.noModuleLine'), 0, 'station_no_module');

  const challenge = asText(asRecord(await apiClient.stationEnrolChallenge(code)).challenge);
  const {alias, chain} = await keys.generateStationKey(challenge);
  const answer = asRecord(await apiClient.stationEnrol({code, challenge, chain}));
  const {id: organizationId, name: organizationName} = asRecord(answer.organization);
  const enrolment = readEnrolment({...answer, alias, organizationId, organizationName});
  rememberNonce(enrolment.keyId, asText(answer.nonce));
  await saveEnrolment(enrolment);
  return enrolment;
}
