import {badRequest, Refusal} from './core/answers';
import {MINUTE, nowIn, SECOND} from './core/clock';
import {sendSms} from './messages';
import type {World} from './world';

/** A six-digit code that was asked for, whether or not an SMS went out with it. */
export interface Code {
  phone: string;
  /** What the code was asked for. It is refused for anything else. */
  purpose: string;
  code: string;
  /** False if no SMS went out. The code is then refused, even if somebody guesses it. */
  sent: boolean;
  at: number;
  triesLeft: number;
}

const VALID_FOR_MS = 10 * MINUTE;
const MAX_VALID_CODES = 4;

const texts = {
  en: (code: string) => `Your Quillmere code is ${code}. Do not give it to anybody.`,
  sw: (code: string) => `Nambari yako ya Quillmere ni ${code}. Usimpe mtu yeyote.`,
};

/**
 * Makes a code and sends it by SMS. For a phone without an account, `withSms` is false: nothing is sent, but the response
 * is the same, so that nobody can find out who is a member.
 */
export function sendCode(
  world: World,
  purpose: string,
  phone: string,
  {language = 'en', withSms = true}: {language?: unknown; withSms?: boolean} = {},
) {
  const recent = world.codes.filter(sent => sent.phone === phone && sent.at > nowIn(world) - VALID_FOR_MS);
  if (recent.length >= MAX_VALID_CODES) {
    const waitMs = recent[0]!.at + VALID_FOR_MS - nowIn(world);
    const headers = {'Retry-After': String(Math.ceil(waitMs / SECOND))};
    throw new Refusal(429, 'too_many_codes', 'Too many codes were sent to this phone.', {headers});
  }
  const code = String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(6, '0');
  world.codes.push({phone, purpose, code, sent: withSms, at: nowIn(world), triesLeft: 5});
  if (withSms) sendSms(world, phone, texts[language === 'sw' ? 'sw' : 'en'](code));
}

/** Uses up the latest code sent to this phone for this purpose, or throws. */
export function checkCode(world: World, purpose: string, phone: unknown, code: unknown) {
  const latest = world.codes.findLast(sent => sent.phone === phone && sent.purpose === purpose);
  if (!latest || latest.triesLeft <= 0 || latest.at < nowIn(world) - VALID_FOR_MS) {
    throw badRequest('This code has expired. Ask for a new one.');
  }
  if (!latest.sent || latest.code !== code) {
    latest.triesLeft -= 1;
    throw new Refusal(400, 'code_wrong', 'That is not the code we texted. Check it and try again.');
  }
  latest.triesLeft = 0;
}
