import type {UserProfile} from '../src/core/session/UserProfile';
import {badRequest, bodyOf, ok, Refusal} from './core/answers';
import {nowIn} from './core/clock';
import type {EndpointFamily} from './core/server';
import {endSessions} from './core/sessions';

/** The fields that a member may change herself. */
const EDITABLE = [
  'fullName',
  'dateOfBirth',
  'gender',
  'nationality',
  'nationalId',
  'phone',
  'county',
  'constituency',
  'subCounty',
  'ward',
  'preferredLanguage',
];
const LOCKED_ONCE_VERIFIED = ['fullName', 'dateOfBirth', 'nationalId'] as const;

/** The member's own record. */
export const profile: EndpointFamily = ({api}, world) => {
  api.get('/users/me', context => ok(context, context.var.member.profile));

  api.patch('/users/me', async context => {
    const changes = await bodyOf(context);
    const {profile} = context.var.member;
    const changed = (field: keyof UserProfile) => field in changes && changes[field] !== profile[field];
    const unknown = Object.keys(changes).find(field => !EDITABLE.includes(field));
    if (unknown) throw badRequest(`${unknown} can't be changed here.`);
    if (changed('preferredLanguage') && !['en', 'sw'].includes(String(changes.preferredLanguage))) {
      throw badRequest('preferredLanguage must be en or sw.');
    }
    if (['VERIFIED', 'APPROVED'].includes(profile.kycStatus ?? '') && LOCKED_ONCE_VERIFIED.some(changed)) {
      throw new Refusal(
        409,
        'identity_locked',
        'Your name, ID number and date of birth are locked once your identity is verified.',
      );
    }
    const takenBySomebodyElse = (field: keyof UserProfile) =>
      changed(field) &&
      changes[field] &&
      world.members.some(other => other.profile !== profile && other.profile[field] === changes[field]);
    if (takenBySomebodyElse('phone')) {
      throw new Refusal(409, 'phone_taken', 'This phone number belongs to another account.');
    }
    if (takenBySomebodyElse('nationalId')) {
      throw new Refusal(409, 'national_id_taken', 'This ID number belongs to another account.');
    }
    return ok(context, Object.assign(profile, changes));
  });

  // The account is kept for a while, and the member gets it back by signing in again.
  api.delete('/users/me', context => {
    const {member} = context.var;
    member.deletedAt = nowIn(world);
    endSessions(world, ({memberId}) => memberId === member.profile.id);
    return ok(context, {});
  });
};
