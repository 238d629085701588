import type {Context, MiddlewareHandler} from 'hono';
import type {Member} from '../members';
import type {World} from '../world';
import {Refusal} from './answers';
import {MINUTE, nowIn} from './clock';
import type {RequestEnv} from './server';

/** A key that the app has enrolled: on one phone for one member, or on a station's tablet for its organisation. */
export interface AppKey {
  keyId: string;
  memberId?: string;
  organizationId?: string;
  /** The public half, as SPKI in Base64. */
  publicKey: string;
  revoked: boolean;
}

export const isKeyOf = ({memberId, organizationId}: AppKey, {profile}: Member) =>
  memberId ? memberId === profile.id : organizationId === profile.organizationId;

/** Goes into one signature only, so that a signed request can't be sent twice. */
export interface Nonce {
  nonce: string;
  keyId: string;
  endsAt: number;
}

/** Requests that must be signed with a key of the app. */
const SIGNED = [
  /^POST \/verification\/sessions$/,
  /^POST \/verification\/sessions\/[^/]+\/(document|selfie|liveness-nonce|liveness-proof|process)$/,
  /^PATCH \/verification\/sessions\/[^/]+\/step-complete$/,
  /^POST \/station\/(?!enrol)/,
  /^POST \/monitoring\/(elections\/[^/]+\/(check-ins|turnout|forms|incidents)|forms\/.+|incidents\/.+)$/,
  /^POST \/queued-jobs\/signed$/,
];

export function newNonce(world: World, keyId: string) {
  const nonce = crypto.randomUUID();
  world.nonces.push({nonce, keyId, endsAt: nowIn(world) + 5 * MINUTE});
  return nonce;
}

function takeNonce(world: World, keyId: string, nonce: string | undefined) {
  const found = world.nonces.find(known => known.nonce === nonce && known.keyId === keyId);
  world.nonces = world.nonces.filter(known => known !== found && known.endsAt > nowIn(world));
  return found !== undefined && found.endsAt > nowIn(world);
}

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0));

async function sha256(content: string | ArrayBuffer) {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content;
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return [...digest].map(byte => byte.toString(16).padStart(2, '0')).join('');
}

/** Returns the digest that the signature covers: of the body's text or, for a form, of a list of its parts. */
async function bodyDigest({req}: Context) {
  if (!req.header('Content-Type')?.startsWith('multipart/')) return sha256(await req.text());
  const parts = await Promise.all(
    [...(await req.formData())].map(async ([name, value]) =>
      typeof value === 'string'
        ? `f:${name}:${await sha256(value)}`
        : `file:${name}:${await sha256(await value.arrayBuffer())}`,
    ),
  );
  return sha256(parts.sort().join('\n'));
}

/** Returns whether this signature of a text was made with the private half of this key. */
export async function isSignatureOf(publicKey: string, signature: string, text: string) {
  const algorithm = {name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256'};
  const key = await crypto.subtle.importKey('spki', bytesOf(publicKey), algorithm, false, ['verify']);
  return crypto.subtle.verify(algorithm, key, bytesOf(signature), new TextEncoder().encode(text));
}

async function isSignedBy(key: AppKey, context: Context, nonce: string, signature: string) {
  const path = context.req.path.replace(/^\/api/, '');
  const payload = [context.req.method, path, nonce, await bodyDigest(context)].join('\n');
  return isSignatureOf(key.publicKey, signature, payload);
}

/** Why a signature is refused. After one of the first three, the app stops using the key. */
type Reason = 'unknown-key' | 'revoked' | 'wrong-account' | 'bad-nonce' | 'bad-signature';

async function refusalOf(world: World, context: Context<RequestEnv>): Promise<Reason | null> {
  const [keyId, nonce = '', signature = ''] = ['X-QM-Key-Id', 'X-QM-Nonce', 'X-QM-Signature'].map(name =>
    context.req.header(name),
  );
  const key = world.appKeys.find(known => known.keyId === keyId);
  if (!key) return 'unknown-key';
  if (key.revoked) return 'revoked';
  if (!isKeyOf(key, context.var.member)) return 'wrong-account';
  context.header('X-QM-Next-Nonce', newNonce(world, key.keyId));
  if (!takeNonce(world, key.keyId, nonce)) return 'bad-nonce';
  return (await isSignedBy(key, context, nonce, signature).catch(() => false)) ? null : 'bad-signature';
}

/** Refuses requests that must be signed if their signature is missing or wrong. */
export const checkSignature =
  (world: World): MiddlewareHandler<RequestEnv> =>
  async (context, next) => {
    const request = `${context.req.method} ${context.req.path.replace(/^\/api/, '')}`;
    if (!SIGNED.some(signed => signed.test(request)) || !world.settings.wantsSignatures) return next();
    if (!context.req.header('X-QM-Signature')) {
      throw new Refusal(
        403,
        'identity_app_only',
        'This can only be done in the Quillmere app on your phone.',
      );
    }
    const reason = await refusalOf(world, context);
    if (!reason) return next();
    const message = 'Quillmere could not tell that this came from your phone. Try again.';
    throw new Refusal(403, 'app_signature_invalid', message, {details: {reason}});
  };
