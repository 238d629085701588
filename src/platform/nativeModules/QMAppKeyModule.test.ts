import {expect, test, vi} from 'vitest';
import {writeFile} from '../Files';
import {QMAppKeyModule as keys} from './QMAppKeyModule';

const bytes = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0));
const utf8 = (text: string) => new TextEncoder().encode(text);

/** Checks as a server does that the key of this chain made the signature. */
async function isSignedBy(chain: string[], signature: string, payload: string) {
  const {publicKey} = JSON.parse(chain[0]!);
  const ecdsa = {name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256'};
  const key = await crypto.subtle.importKey('spki', bytes(publicKey), ecdsa, false, ['verify']);
  return crypto.subtle.verify(ecdsa, key, bytes(signature), utf8(payload));
}

test('the server can verify a signature', async () => {
  const {alias, chain} = await keys.generateKey('challenge-1');
  expect(JSON.parse(chain[0]!)).toMatchObject({challenge: 'challenge-1', hardware: false});
  expect(await isSignedBy(chain, chain[1]!, chain[0]!)).toBe(true);

  const signature = await keys.sign(alias, btoa('POST\n/votes'));
  expect(await isSignedBy(chain, signature, 'POST\n/votes')).toBe(true);
  expect(await isSignedBy(chain, signature, 'POST\n/other')).toBe(false);
});

test('a new key replaces the one before, and the station’s key is a separate one', async () => {
  const first = await keys.generateKey('1');
  const station = await keys.generateStationKey('2');
  const second = await keys.generateKey('3');
  expect(await keys.getKeyStatus()).toEqual({exists: true, alias: second.alias});
  await expect(keys.sign(first.alias, btoa('x'))).rejects.toMatchObject({code: 'no_key'});

  await keys.sign(station.alias, btoa('x'));
  await keys.deleteStationKey();
  expect(await keys.getStationKeyStatus()).toEqual({exists: false, alias: null});
  await expect(keys.sign(station.alias, btoa('x'))).rejects.toMatchObject({code: 'no_key'});
});

test('a key still signs when the phone’s storage gives no answer any more', async () => {
  const {alias, chain} = await keys.generateKey('1');
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(() => {
    throw new DOMException('Gone', 'UnknownError');
  });
  expect(await keys.getKeyStatus()).toEqual({exists: true, alias});
  expect(await isSignedBy(chain, await keys.sign(alias, btoa('x')), 'x')).toBe(true);
});

test('texts and files get the same digests as on the server', async () => {
  const ofNjoo = '6a6e8f1f00aff5960a5e37db50da93d7455254374c58d1957b08eee4bff51c42';
  const address = await writeFile('test/njoo.txt', 'Njoo – karibu');
  expect(await keys.sha256Hex('Njoo – karibu')).toBe(ofNjoo);
  expect(await keys.sha256File(address)).toBe(ofNjoo);
});
