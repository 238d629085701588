import {ok} from './frame/answers';
import type {Family} from './frame/server';
import type {Member} from './members';

/** What is kept of a member for the re-checks before a ballot. */
export interface Biometrics {
  face: boolean;
  fingers: number;
}

const ALL_FINGERS = 10;

/** Whose identity is verified has a face on record, and here one finger. */
export const sampleBiometrics = (members: Member[]): Record<string, Biometrics> =>
  Object.fromEntries(
    members
      .filter(({profile}) => profile.kycVerifiedAt)
      .map(({profile}) => [profile.id, {face: true, fingers: 1}]),
  );

export const biometrics: Family = ({api}, world) => {
  const recordOf = ({profile}: Member) => world.biometrics[profile.id] ?? {face: false, fingers: 0};

  api.get('/biometric/status', context => {
    const {face, fingers} = recordOf(context.var.member);
    return ok(context, {modalities: {face: {enrolled: face}, fingerprint: {enrolled: fingers > 0}}});
  });
  api.get('/biometric/enrollment-status', context =>
    ok(context, {enrolledCount: recordOf(context.var.member).fingers, totalFingers: ALL_FINGERS}),
  );
};
