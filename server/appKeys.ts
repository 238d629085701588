import {html} from 'hono/html';
import {asList, asRecord, asText} from '../src/core/readers';
import {badRequest, bodyOf, ok, Refusal} from './core/answers';
import {button} from './core/page';
import type {EndpointFamily} from './core/server';
import {isKeyOf, isSignatureOf, newNonce} from './core/signatures';
import {memberById} from './members';

/**
 * Returns the public key that the app wants to enrol, or throws if the app doesn't have its private half. `chain` holds
 * a JSON statement with the public key, and the signature that the private half made for this statement.
 */
export async function attestedKey(chain: unknown, challenge: string) {
  const [statement = '', signature = ''] = asList(chain).map(asText);
  const claims = asRecord(statement);
  const publicKey = asText(claims.publicKey);
  const isSignedByKey = await isSignatureOf(publicKey, signature, statement).catch(() => false);
  if (!isSignedByKey || claims.challenge !== challenge) throw badRequest('The chain vouches for no key.');
  return publicKey;
}

/** Enrols the key with which the app signs important requests, such as reports of agents, and gives out nonces. */
export const appKeys: EndpointFamily = ({api, page}, world) => {
  api.post('/devices/attestation/challenge', context => {
    const challenge = crypto.randomUUID();
    world.attestationChallenges[challenge] = context.var.member.profile.id;
    return ok(context, {challenge});
  });

  api.post('/devices/attestation', async context => {
    const body = await bodyOf(context);
    const challenge = asText(body.challenge);
    const memberId = context.var.member.profile.id;
    if (world.attestationChallenges[challenge] !== memberId) {
      throw badRequest('This challenge was used, or belongs to somebody else.');
    }
    delete world.attestationChallenges[challenge];
    const publicKey = await attestedKey(body.chain, challenge);
    const keyId = crypto.randomUUID();
    world.appKeys.push({keyId, memberId, publicKey, revoked: false});
    return ok(context, {
      keyId,
      // Browsers can't prove that a key is kept in hardware.
      securityLevel: 'SOFTWARE',
      hardwareBacked: false,
      nonce: newNonce(world, keyId),
    });
  });

  api.post('/devices/app-key/nonce', async context => {
    const {keyId} = await bodyOf(context);
    const key = world.appKeys.find(known => known.keyId === keyId);
    if (!key || !isKeyOf(key, context.var.member)) {
      throw new Refusal(404, 'app_key_unknown', 'Quillmere does not know this key.');
    }
    if (key.revoked) throw new Refusal(403, 'app_key_revoked', 'This key was revoked.');
    return ok(context, {nonce: newNonce(world, key.keyId)});
  });

  page.action('revoke-key', ({keyId}) => {
    for (const key of world.appKeys) key.revoked ||= key.keyId === keyId;
  });
  page.section('App keys', () =>
    world.appKeys.every(({memberId}) => !memberId)
      ? html`<p>The app enrols a key when a member begins to verify her identity.</p>`
      : html`<ul>
          ${world.appKeys
            .filter(({memberId}) => memberId)
            .map(
              ({keyId, memberId, revoked}) => html`<li class="row">
              ${memberById(world, memberId)?.profile.fullName} <code>${keyId.slice(0, 8)}</code>
              ${revoked ? 'revoked' : button('Revoke', 'revoke-key', {keyId})}
            </li>`,
            )}
        </ul>`,
  );
};
