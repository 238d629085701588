import {asText} from '../src/core/readers';
import {bodyOf, ok, Refusal} from './core/answers';
import {DAY, MINUTE, nowIn, SECOND} from './core/clock';
import type {EndpointFamily} from './core/server';
import {endSessions, openSession, renewSession, tokensOf} from './core/sessions';
import {type Member, memberByEmail, memberByPhone} from './members';
import type {World} from './world';

/** Counts wrong PINs and passwords in a row, by phone number, e-mail address or member. */
export type FailedSignIns = Record<string, {count: number; blockedUntil: number}>;

const MAX_TRIES = 5;
const KEPT_AFTER_DELETION_MS = 30 * DAY;

export function checkNotBlocked(world: World, counter: string) {
  const leftMs = (world.failedSignIns[counter]?.blockedUntil ?? 0) - nowIn(world);
  if (leftMs <= 0) return;
  const headers = {'Retry-After': String(Math.ceil(leftMs / SECOND))};
  throw new Refusal(429, 'too_many_tries', 'Too many wrong tries.', {headers});
}

export function noteFailure(world: World, counter: string) {
  const count = (world.failedSignIns[counter]?.count ?? 0) + 1;
  const blocked = count >= MAX_TRIES;
  world.failedSignIns[counter] = {
    count: blocked ? 0 : count,
    blockedUntil: blocked ? nowIn(world) + world.settings.blockedMinutes * MINUTE : 0,
  };
}

function admit(world: World, member: Member) {
  if (member.state === 'SUSPENDED') {
    throw new Refusal(
      403,
      'account_suspended',
      'Your organisation has suspended your account. Ask its officers.',
    );
  }
  if (member.state === 'AWAITING_APPROVAL') {
    throw new Refusal(403, 'awaiting_approval', 'Your organisation has not approved your registration yet.');
  }
  // Signing in again takes back the deletion of the account.
  member.deletedAt = null;
  return {user: member.profile, ...tokensOf(openSession(world, member))};
}

/** Signing in, renewing the tokens and signing out. */
export const signIn: EndpointFamily = ({api}, world) => {
  const exists = (member: Member | undefined): member is Member =>
    member !== undefined &&
    (member.deletedAt === null || nowIn(world) - member.deletedAt < KEPT_AFTER_DELETION_MS);

  function signInWith(counter: string, member: Member | undefined, isRight: boolean, refusal: string) {
    checkNotBlocked(world, counter);
    if (!exists(member) || !isRight) {
      noteFailure(world, counter);
      throw new Refusal(401, 'wrong_credentials', refusal);
    }
    delete world.failedSignIns[counter];
    return admit(world, member);
  }

  api.post('/auth/login-pin', async context => {
    const {phone, pin} = await bodyOf(context);
    const member = memberByPhone(world, phone);
    const isRight = Boolean(pin) && member?.pin === pin;
    return ok(context, signInWith(asText(phone), member, isRight, 'Wrong phone number or PIN.'));
  });

  api.post('/auth/login', async context => {
    const {email, password} = await bodyOf(context);
    const member = memberByEmail(world, email);
    const isRight = Boolean(password) && member?.password === password;
    return ok(context, signInWith(asText(email), member, isRight, 'Wrong email or password.'));
  });

  api.post('/auth/refresh', async context => {
    const {refreshToken} = await bodyOf(context);
    return ok(context, tokensOf(renewSession(world, refreshToken)));
  });

  api.post('/auth/logout', context => {
    const {id} = context.var.session;
    endSessions(world, session => session.id === id);
    return ok(context, {});
  });
};
