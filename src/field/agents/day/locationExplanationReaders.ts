import {asJson, asList} from '../../../core/readers';
import {signedInMemberId} from '../../../core/session/signedInMemberId';
import {AsyncStorage} from '../../../platform/AsyncStorage';

/** The ids of members who have read why check-ins include the location. Kept after a sign-out. */
export const LOCATION_EXPLAINED_KEY = 'qm.agent.locationExplained.v1';

const readers = async () =>
  asList(asJson(await AsyncStorage.getItem(LOCATION_EXPLAINED_KEY).catch(() => null)));

export const hasReadExplanation = async () => (await readers()).includes(signedInMemberId());

export async function saveExplanationRead(): Promise<void> {
  const readerIds = JSON.stringify([...(await readers()), signedInMemberId()]);
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, readerIds).catch(() => {});
}
