import {asText} from '../src/core/readers';
import {badRequest, bodyOf, ok} from './core/answers';
import {MINUTE, nowIn} from './core/clock';
import type {EndpointFamily} from './core/server';
import {isSignatureOf} from './core/signatures';
import type {Member} from './members';

/** What is on record of a member for the identity re-check before she votes. */
export interface Biometrics {
  face: boolean;
  fingers: number;
}

/** The public half of a key that only the member's fingerprint unlocks. The private half never leaves the phone. */
export interface FingerprintKey {
  keyId: string;
  /** As SPKI in Base64. */
  publicKey: string;
}

/** A text to be signed with the fingerprint key, once and within a minute. */
export interface FingerprintChallenge {
  memberId: string;
  nonce: string;
  endsAt: number;
}

const ALL_FINGERS = 10;

/** Every verified member has her face and one finger on record. */
export const sampleBiometrics = (members: Member[]): Record<string, Biometrics> =>
  Object.fromEntries(
    members
      .filter(({profile}) => profile.kycVerifiedAt)
      .map(({profile}) => [profile.id, {face: true, fingers: 1}]),
  );

export const biometrics: EndpointFamily = ({api}, world) => {
  const recordOf = ({profile}: Member) => {
    world.biometrics[profile.id] ??= {face: false, fingers: 0};
    return world.biometrics[profile.id]!;
  };

  api.get('/biometric/status', context => {
    const {face, fingers} = recordOf(context.var.member);
    return ok(context, {modalities: {face: {enrolled: face}, fingerprint: {enrolled: fingers > 0}}});
  });
  api.get('/biometric/enrollment-status', context =>
    ok(context, {enrolledCount: recordOf(context.var.member).fingers, totalFingers: ALL_FINGERS}),
  );

  api.post('/biometric/register-device-key', async context => {
    const {publicKey, keyId} = await bodyOf(context);
    if (!asText(publicKey) || !asText(keyId)) throw badRequest('publicKey and keyId are needed.');
    world.fingerprintKeys[context.var.member.profile.id] = {
      keyId: asText(keyId),
      publicKey: asText(publicKey),
    };
    return ok(context, {registered: true});
  });

  api.post('/biometric/challenge', context => {
    const [challengeId, nonce] = [crypto.randomUUID(), crypto.randomUUID()];
    const memberId = context.var.member.profile.id;
    world.fingerprintChallenges[challengeId] = {memberId, nonce, endsAt: nowIn(world) + MINUTE};
    return ok(context, {challengeId, nonce});
  });

  api.post('/biometric/enroll-finger', async context => {
    const {challengeId, signature, keyId} = await bodyOf(context);
    const {member} = context.var;
    const challenge = world.fingerprintChallenges[asText(challengeId)];
    delete world.fingerprintChallenges[asText(challengeId)];
    const key = world.fingerprintKeys[member.profile.id];
    const refuse = (error: string) => ok(context, {success: false, error});
    if (challenge?.memberId !== member.profile.id) return refuse('unknown challenge');
    if (challenge.endsAt < nowIn(world)) return refuse('challenge expired');
    if (!key || key.keyId !== keyId) return refuse('unknown key');
    const isSigned = await isSignatureOf(key.publicKey, asText(signature), challenge.nonce).catch(
      () => false,
    );
    if (!isSigned) return refuse('signature does not match');
    recordOf(member).fingers = 1;
    return ok(context, {success: true, attestationId: crypto.randomUUID()});
  });

  api.post('/biometric/reset-fingerprints', context => {
    const {member} = context.var;
    delete world.fingerprintKeys[member.profile.id];
    recordOf(member).fingers = 0;
    return ok(context, {reset: true});
  });
};
