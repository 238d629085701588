import {AsyncStorage} from '../../platform/AsyncStorage';
import {ApiError, unreachableError} from '../api/ApiError';
import {isFinalRefusal} from '../api/finalRefusal';
import {deviceSignalForRequest} from '../phone/deviceSignal';
import {type AnyRecord, asNumber, asRecord, asText, isRecord, textOrNull} from '../readers';
import {atSignOut} from '../session/createStoreUntil';
import {appKeyModule} from './appKeyModule';
import {forgetNonces, rememberNonce, takeNonce} from './noncePool';

export {stationKeyModule} from './appKeyModule';
export {jsonBodyDigest, type MultipartDigestSpec, multipartBodyDigest} from './bodyDigest';
export {rememberNonce} from './noncePool';

/** The key by which the server recognises this app on this phone, for one member. */
export type AppKeyRecord = NonNullable<ReturnType<typeof readRecord>>;

export interface SigningKey {
  keyId: string;
  alias: string;
}

interface AppKeyConfiguration {
  /** Posts a body without a signature, and returns the unwrapped response. */
  post: (path: string, body: object) => Promise<unknown>;
  currentUserId: () => string | null | undefined;
}

type SignatureHeaders = Record<'X-QM-Key-Id' | 'X-QM-Nonce' | 'X-QM-Signature', string>;
type Send = (signature: Record<string, string>) => Promise<Response>;

const RECORD_KEY = 'quillmere.appKey.v1';
export const ENROL_RETRY_MS = 600_000;
const REVOKING_REASONS = ['unknown-key', 'revoked', 'wrong-account'];

let client: AppKeyConfiguration | null = null;
let record: AppKeyRecord | null = null;
let readingStoredKey: Promise<void> | null = null;
let enrolling: {userId: string; key: Promise<AppKeyRecord | null>} | null = null;
let lastRefusal: {userId: string; at: number} | null = null;
let stationSigner: (SigningKey & {onRefused?: ((reason: string) => void) | null}) | null = null;
const unsignedPaths = new Set<string>();
/** Stands for a key, nonce or signature that is missing only because a response was lost. */
const LOST = Symbol('lost');

export function configureAppKey(configuration: AppKeyConfiguration) {
  client = configuration;
}

/** Makes a polling station's key sign in place of the member's, until this is called with null. */
export function setStationSigner(signer: SigningKey | null, onRefused?: ((reason: string) => void) | null) {
  stationSigner = signer && {keyId: signer.keyId, alias: signer.alias, onRefused};
}

atSignOut(() => setStationSigner(null));

export const stationSignerActive = () => stationSigner !== null;

/** True if the last request to this path should have been signed, but the phone had no key or nonce. */
export const wentUnsigned = (path: string) => unsignedPaths.has(path);

/** Returns the signed-in member's key. If there is none yet, enrols one with the server. */
export async function ensureKey(): Promise<AppKeyRecord | null> {
  const native = appKeyModule();
  const userId = client?.currentUserId();
  if (!native || !userId) return null;
  readingStoredKey ??= readStoredKey();
  await readingStoredKey;
  if (record?.userId === userId) {
    const {alias} = record;
    const isStillOnPhone = await native.getKeyStatus().then(
      status => status.exists && status.alias === alias,
      () => true,
    );
    if (isStillOnPhone) return record;
    await forgetMemberKey();
  }
  if (isEnrolmentBlocked(userId)) return null;
  if (enrolling?.userId !== userId) {
    // In sequence: the phone may hold only a single key, which must be that of the later enrolment.
    const key = Promise.resolve(enrolling?.key).then(() => enrol(userId));
    enrolling = {userId, key};
    key.finally(() => {
      if (enrolling?.key === key) enrolling = null;
    });
  }
  return enrolling.key;
}

/** True for ten minutes after the server has refused to enrol a key for this member. */
const isEnrolmentBlocked = (userId: string | null | undefined) =>
  lastRefusal?.userId === userId && Math.abs(Date.now() - lastRefusal!.at) < ENROL_RETRY_MS;

/** Reads a key from the server's response or the phone's storage; null if a part needed for signing is missing. */
function readRecord(raw: AnyRecord) {
  const [keyId, alias, userId] = [raw.keyId, raw.alias, raw.userId].map(asText);
  if (!keyId || !alias || !userId) return null;
  return {
    keyId,
    alias,
    userId,
    securityLevel: textOrNull(raw.securityLevel),
    hardwareBacked: raw.hardwareBacked === true,
    enrolledAt: asNumber(raw.enrolledAt) ?? 0,
  };
}

async function readStoredKey() {
  record = readRecord(asRecord(await AsyncStorage.getItem(RECORD_KEY).catch(() => null)));
}

async function enrol(userId: string): Promise<AppKeyRecord | null> {
  const post = (path: string, body: object) => {
    if (client?.currentUserId() !== userId) throw new Error('The member has signed out.');
    return client.post(path, body);
  };
  try {
    const challenge = asText(asRecord(await post('/devices/attestation/challenge', {})).challenge);
    const {alias, chain} = await appKeyModule()!.generateKey(challenge);
    const deviceSignal = await deviceSignalForRequest().catch(() => undefined);
    const answer = asRecord(await post('/devices/attestation', {challenge, chain, deviceSignal}));
    const enrolled = readRecord({...answer, alias, userId, enrolledAt: Date.now()});
    if (!enrolled) return null;
    record = enrolled;
    forgetNonces();
    rememberNonce(record.keyId, asText(answer.nonce));
    await AsyncStorage.setItem(RECORD_KEY, JSON.stringify(record)).catch(() => {});
    return record;
  } catch (error) {
    // A lost response says nothing about the key: the next signed request tries to enrol again.
    if (isFinalRefusal(error)) lastRefusal = {userId, at: Date.now()};
    return null;
  }
}

async function forgetMemberKey() {
  record = null;
  forgetNonces();
  await AsyncStorage.removeItem(RECORD_KEY).catch(() => {});
}

/**
 * Forgets the member's key, because the server refuses it or the phone no longer has it. For a polling station's key,
 * tells the station instead. A late refusal of an older key changes nothing.
 */
async function handleRefusedKey(keyId: string | undefined, reason: string) {
  if (stationSigner && stationSigner.keyId === keyId) stationSigner.onRefused?.(reason);
  else if (!keyId || record?.keyId === keyId) await forgetMemberKey();
}

async function freshNonce(keyId: string): Promise<string | typeof LOST | null> {
  const held = takeNonce(keyId);
  if (held) return held;
  try {
    return asText(asRecord(await client!.post('/devices/app-key/nonce', {keyId})).nonce) || null;
  } catch (error) {
    const code = error instanceof ApiError ? error.code : null;
    if (code === 'app_key_unknown' || code === 'app_key_revoked') await handleRefusedKey(keyId, code);
    return isFinalRefusal(error) ? null : LOST;
  }
}

/** What is signed: the method, the path without its query, the nonce and the body's digest. */
export const signedPayload = (method: string, path: string, nonce: string, digest: string) =>
  [method.toUpperCase(), path.split('?')[0], nonce, digest].join('\n');

/** Returns the signature headers: null if the request can't be signed, `LOST` if only a lost response prevented it. */
async function signedHeaders(method: string, path: string, digest: string | null) {
  const headers = digest ? await sign(method, path, digest) : null;
  if (headers && headers !== LOST) unsignedPaths.delete(path);
  else unsignedPaths.add(path);
  return headers;
}

async function sign(
  method: string,
  path: string,
  digest: string,
  isKeyReplaced = false,
): Promise<SignatureHeaders | typeof LOST | null> {
  const native = appKeyModule();
  if (!native || !client) return null;
  const key = stationSigner ?? (await ensureKey());
  if (!key) return isEnrolmentBlocked(client.currentUserId()) ? null : LOST;
  const nonce = await freshNonce(key.keyId);
  // The server has just said that it no longer knows the member's key, so a new key signs.
  const isKeyUnknown = !nonce && !stationSigner && record?.keyId !== key.keyId;
  if (isKeyUnknown && !isKeyReplaced) return sign(method, path, digest, true);
  if (!nonce) return null;
  if (nonce === LOST) return LOST;
  try {
    const signature = await native.sign(key.alias, btoa(signedPayload(method, path, nonce, digest)));
    return {'X-QM-Key-Id': key.keyId, 'X-QM-Nonce': nonce, 'X-QM-Signature': signature};
  } catch (error) {
    if (isRecord(error) && error.code === 'no_key') await handleRefusedKey(key.keyId, 'no_key');
    return null;
  }
}

/** Reads the next nonce from a response's headers, and whether the server refuses the key. */
async function readAnswerHeaders({headers}: Response, keyId: string | undefined) {
  if (keyId) rememberNonce(keyId, headers.get('X-QM-Next-Nonce'));
  const reason = /reason=([a-z-]+)/.exec(headers.get('X-QM-Signature-Status') ?? '')?.[1];
  if (reason && REVOKING_REASONS.includes(reason)) await handleRefusedKey(keyId, reason);
}

/** Returns why the server refuses the signature, or the lack of one. Null for any other response. */
async function signatureRefusal(answer: Response) {
  if (answer.status !== 403) return null;
  const body = await answer
    .clone()
    .json()
    .catch(() => null);
  const {code, details} = asRecord(asRecord(body).error);
  const isInvalid = code === 'app_signature_invalid';
  return isInvalid || code === 'identity_app_only'
    ? {isInvalid, reason: asText(asRecord(details).reason)}
    : null;
}

/**
 * Sends a request with the three signature headers. If it can't be signed, it goes without them, and the server
 * decides. If the signature is refused, the request is signed and sent once more.
 */
export async function fetchSigned(method: string, path: string, digest: string | null, send: Send) {
  const signature = await signedHeaders(method, path, digest);
  const first = await sendWith(signature, send);
  if (!signature || !first.refusal?.isInvalid) return first.answer;

  const {keyId, refusal} = first;
  if (REVOKING_REASONS.includes(refusal.reason)) {
    const wasStationKey = stationSigner?.keyId === keyId;
    await handleRefusedKey(keyId, refusal.reason);
    if (wasStationKey) return first.answer;
  }
  const renewed = await signedHeaders(method, path, digest);
  return renewed ? (await sendWith(renewed, send)).answer : first.answer;
}

async function sendWith(signature: SignatureHeaders | typeof LOST | null, send: Send) {
  const headers = signature === LOST ? null : signature;
  const keyId = headers?.['X-QM-Key-Id'];
  const answer = await send({...headers});
  const refusal = await signatureRefusal(answer);
  // The request was unsigned only because a response was lost, so this refusal is a connection error, not final.
  if (refusal && signature === LOST) throw unreachableError();
  // After a restart, the server knows none of its old nonces, only the one that comes with this response.
  if (refusal && keyId) forgetNonces(keyId);
  await readAnswerHeaders(answer, keyId);
  return {answer, refusal, keyId};
}
