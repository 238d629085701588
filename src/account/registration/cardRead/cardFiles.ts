import {discardSnapshot} from '../../../identity';
import {AsyncStorage} from '../../../platform/AsyncStorage';

/**
 * The photos of a card are files, deleted when their registration closes. A phone with little memory may end the app
 * before that, while the member reads her SMS: the addresses of the files are written down so that they go even then.
 */
const ADDRESSES_KEY = 'quillmere.registration.files';

const addresses = new Set<string>();

const writeDown = () =>
  addresses.size
    ? AsyncStorage.setItem(ADDRESSES_KEY, [...addresses].join('\n'))
    : AsyncStorage.removeItem(ADDRESSES_KEY);

export function noteCardFile(address: string): void {
  addresses.add(address);
  void writeDown();
}

export function deleteCardFile(address: string): void {
  discardSnapshot(address);
  addresses.delete(address);
  void writeDown();
}

/** Deletes what an earlier run of the app has left behind. */
export async function deleteLeftCardFiles(): Promise<void> {
  const left = await AsyncStorage.getItem(ADDRESSES_KEY);
  left?.split('\n').forEach(deleteCardFile);
}
