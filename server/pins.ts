import {asText} from '../src/core/readers';
import {checkCode, sendCode} from './codes';
import {bodyOf, ok, Refusal} from './core/answers';
import {MINUTE, nowIn} from './core/clock';
import type {EndpointFamily} from './core/server';
import {endOtherSessions, endSessions} from './core/sessions';
import {mayHavePin, memberById, memberByPhone} from './members';
import {checkNotBlocked, noteFailure} from './signIn';

/** Lets a member who has confirmed her phone choose a new PIN, once. */
export interface PinReset {
  token: string;
  memberId: string;
  endsAt: number;
}

const isSequence = (pin: string) => '01234567890'.includes(pin) || '09876543210'.includes(pin);
const isOneDigit = (pin: string) => new Set(pin).size === 1;

/**
 * Returns the new PIN, or throws. The error's text must contain the word "PIN": only then does the app let the member
 * choose another one.
 */
export function checkNewPin(pin: unknown, old: string | null) {
  const refuse = (message: string) => new Refusal(400, 'pin_refused', message);
  const chosen = asText(pin);
  if (!/^\d{4,6}$/.test(chosen)) throw refuse('A PIN has 4 to 6 numbers.');
  if (isSequence(chosen) || isOneDigit(chosen))
    throw refuse('That PIN is too easy to guess. Choose another.');
  if (chosen === old) throw refuse('Choose a PIN that you have not used before.');
  return chosen;
}

/** Setting, changing and resetting the PIN, and signing out a member's other phones. */
export const pins: EndpointFamily = ({api}, world) => {
  api.get('/auth/pin', context => {
    const {member} = context.var;
    // An e-mail address counts only with a password, since members sign in with both.
    const hasEmail = member.password !== null;
    return ok(context, {allowed: mayHavePin(member), hasPin: member.pin !== null, hasEmail});
  });

  api.post('/auth/pin', async context => {
    const {member, session} = context.var;
    const {pin, currentPin, currentPassword} = await bodyOf(context);
    if (!mayHavePin(member)) {
      throw new Refusal(403, 'pin_not_allowed', 'Staff accounts sign in with email and password.');
    }
    const counter = `pin:${member.profile.id}`;
    checkNotBlocked(world, counter);
    const [given, expected, refusal] = member.pin
      ? [currentPin, member.pin, 'Your current PIN is not right.']
      : [currentPassword, member.password, 'Your password is not right.'];
    if (given !== expected) {
      noteFailure(world, counter);
      // After a 401, the app would renew its tokens and send the same wrong PIN again.
      throw new Refusal(400, 'wrong_credentials', refusal);
    }
    const isFirst = member.pin === null;
    member.pin = checkNewPin(pin, member.pin);
    if (!isFirst) endSessions(world, other => other.memberId === session.memberId && other.id !== session.id);
    return ok(context, {hasPin: true});
  });

  api.post('/auth/pin/forgot', async context => {
    const phone = asText((await bodyOf(context)).phone);
    const member = memberByPhone(world, phone);
    sendCode(world, 'pin', phone, {
      language: member?.profile.preferredLanguage,
      withSms: member !== undefined && mayHavePin(member),
    });
    return ok(context, {});
  });

  api.post('/auth/pin/verify-code', async context => {
    const {phone, code} = await bodyOf(context);
    checkCode(world, 'pin', phone, code);
    const token = crypto.randomUUID();
    const memberId = memberByPhone(world, phone)!.profile.id;
    world.pinResets.push({token, memberId, endsAt: nowIn(world) + 15 * MINUTE});
    return ok(context, {resetToken: token});
  });

  api.post('/auth/pin/reset', async context => {
    const {resetToken, pin} = await bodyOf(context);
    const reset = world.pinResets.find(({token, endsAt}) => token === resetToken && endsAt > nowIn(world));
    const member = memberById(world, reset?.memberId);
    if (!reset || !member) {
      throw new Refusal(400, 'reset_expired', 'Your code has expired. Start again to get a new one.');
    }
    member.pin = checkNewPin(pin, null);
    world.pinResets = world.pinResets.filter(other => other !== reset);
    delete world.failedSignIns[member.profile.phone ?? ''];
    endSessions(world, ({memberId}) => memberId === reset.memberId);
    return ok(context, {});
  });

  api.post('/users/me/sign-out-others', context => {
    endOtherSessions(world, context.var.session);
    return ok(context, {});
  });
};
