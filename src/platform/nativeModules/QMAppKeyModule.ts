import {del, get, set} from 'idb-keyval';
import {fromBase64, toBase64} from '../base64';
import {readFile} from '../Files';
import {openStore} from '../openStore';

/**
 * The keys by which the server recognises this app: one for the member and, on the tablet of a polling station, one for
 * the station. They can sign here but can't be exported.
 *
 * The server gets two texts as the attestation chain. The first is JSON: `challenge` as the server gave it, `publicKey`
 * (SPKI in Base64) and `hardware`, which is false because a browser can't prove that a chip keeps the key. The second
 * is the key's own signature of the first.
 *
 * Every signature is ECDSA over P-256 with SHA-256: r and s, 32 bytes each, together in Base64.
 */
interface KeptKey {
  alias: string;
  key: CryptoKey;
}
type Owner = 'member' | 'station';

const store = openStore('quillmere-app-keys', 'keys');
/** The keys made or used since the app started. They still sign if the phone can't store them or read them again. */
const inMemory = new Map<Owner, KeptKey>();
const ECDSA = {name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256'};

const utf8 = (text: string) => new TextEncoder().encode(text);
const signWith = async (key: CryptoKey, bytes: BufferSource) =>
  toBase64(await crypto.subtle.sign(ECDSA, key, bytes));

/** Makes a key that replaces the one before. */
async function generate(owner: Owner, challenge: string) {
  const {publicKey, privateKey} = await crypto.subtle.generateKey(ECDSA, false, ['sign', 'verify']);
  const alias = `${owner}-${crypto.randomUUID()}`;
  const made: KeptKey = {alias, key: privateKey};
  inMemory.set(owner, made);
  await set(owner, made, store).catch(() => {});
  const statement = JSON.stringify({
    challenge,
    publicKey: toBase64(await crypto.subtle.exportKey('spki', publicKey)),
    hardware: false,
  });
  return {alias, chain: [statement, await signWith(privateKey, utf8(statement))]};
}

async function keyOf(owner: Owner) {
  const stored = inMemory.has(owner) ? undefined : await get<KeptKey>(owner, store);
  // A new key may have been made meanwhile.
  if (stored && !inMemory.has(owner)) inMemory.set(owner, stored);
  return inMemory.get(owner);
}

async function statusOf(owner: Owner) {
  const kept = await keyOf(owner);
  return {exists: kept !== undefined, alias: kept?.alias ?? null};
}

async function sha256(bytes: BufferSource) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return Array.from(digest, byte => byte.toString(16).padStart(2, '0')).join('');
}

export const QMAppKeyModule = {
  generateKey: (challenge: string) => generate('member', challenge),
  getKeyStatus: () => statusOf('member'),

  generateStationKey: (challenge: string) => generate('station', challenge),
  getStationKeyStatus: () => statusOf('station'),
  async deleteStationKey() {
    await del('station', store).finally(() => inMemory.delete('station'));
  },

  /** Fails with the code "no_key" when the key is gone. */
  async sign(alias: string, payloadBase64: string) {
    const hasAlias = (kept?: KeptKey) => kept?.alias === alias;
    const {key} =
      [...inMemory.values()].find(hasAlias) ??
      (await Promise.all([keyOf('member'), keyOf('station')])).find(hasAlias) ??
      {};
    if (!key) throw Object.assign(new Error('The key is no longer on this phone.'), {code: 'no_key'});
    return signWith(key, fromBase64(payloadBase64));
  },

  /** In lower case, over the text's UTF-8 bytes. */
  sha256Hex: (text: string) => sha256(utf8(text)),
  sha256File: async (address: string) => sha256(await (await readFile(address)).arrayBuffer()),
};
