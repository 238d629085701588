import type {Context} from 'hono';
import {containsWords} from '../../src/core/containsWords';
import {asRecord, asText} from '../../src/core/readers';
import {checkCode, sendCode} from '../codes';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {isoNow, MINUTE, nowIn} from '../core/clock';
import {choice} from '../core/page';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {type Member, memberById} from '../members';
import {acceptsEvidence, isCurrent, sessionsOf, type VerificationSession} from '../verification/sessions';
import type {World} from '../world';
import {stationOf} from './stations';

/** How an officer confirmed who the person at the table is: by a code on her phone, or by knowing her. */
export interface Confirmation {
  officerId: string;
  memberId: string;
  /** The officer's method, with the code that she entered or the reason that she gave. */
  proof: string;
  endsAt: number;
}

/** An identity check that an officer has begun on a station's tablet. */
export interface StationCheck {
  sessionId: string;
  memberId: string;
  officerId: string;
  deviceId: string;
}

const PURPOSE = 'station';
const SMS = {works: 'Reach the phones of members', down: 'Cannot be sent now'};

export function memberAtTable(world: World, context: Context<RequestEnv>, memberId: unknown): Member {
  const {profile} = context.var.member;
  const member = memberById(world, memberId);
  if (!member || member.profile.organizationId !== profile.organizationId) {
    throw notFound('There is no such member.');
  }
  if (member.profile.id === profile.id) {
    throw new Refusal(403, 'station_own_record', 'Another staff member must run your own check.');
  }
  return member;
}

/**
 * Throws unless the confirmation is right. The same one is accepted again for ten minutes, because the first response
 * may have been lost.
 */
export function checkConfirmation(world: World, officer: Member, member: Member, confirmation: unknown) {
  const {method, code, reason} = asRecord(confirmation);
  const [officerId, memberId] = [officer.profile.id, member.profile.id];
  const proof = `${asText(method)} ${asText(method === 'SMS_CODE' ? code : reason)}`;
  const isKnown = world.stationConfirmations.some(
    known =>
      known.officerId === officerId &&
      known.memberId === memberId &&
      known.proof === proof &&
      known.endsAt > nowIn(world),
  );
  if (isKnown) return;
  if (method === 'SMS_CODE') checkCode(world, PURPOSE, member.profile.phone, code);
  else if (method !== 'IN_PERSON' || asText(reason).length < 5) throw badRequest('Say how you know them.');
  world.stationConfirmations.push({officerId, memberId, proof, endsAt: nowIn(world) + 10 * MINUTE});
}

/** Removes blanks and hyphens, so that a number is found however it was typed. */
const withoutSeparators = (number: string) => number.replace(/[\s-]/g, '');

const phoneHint = ({profile}: Member) => (profile.phone ? `•••• ${String(profile.phone).slice(-3)}` : null);

/** Finding members at a station, and checking their identity there. */
export const memberChecks: EndpointFamily = ({api, page}, world) => {
  const deviceIdOf = (context: Context<RequestEnv>) =>
    stationOf(world, context.req.header('X-QM-Key-Id'))!.deviceId;

  api.post('/station/status', context => {
    const deviceId = deviceIdOf(context);
    const checks = world.stationChecks.filter(check => check.deviceId === deviceId);
    return ok(context, {
      checksToday: checks.length,
      mineToday: checks.filter(({officerId}) => officerId === context.var.member.profile.id).length,
      votesToday: world.stationVotes.filter(vote => vote.deviceId === deviceId && vote.state === 'cast')
        .length,
      recent: checks
        .slice(-5)
        .reverse()
        .map(({sessionId, memberId}) => {
          const {fullName, memberNumber} = memberById(world, memberId)!.profile;
          const {status} = world.verificationSessions.find(({id}) => id === sessionId)!;
          return {sessionId, memberName: fullName, memberNumber, status};
        }),
    });
  });

  api.post('/station/members/search', async context => {
    const query = asText((await bodyOf(context)).query)
      .trim()
      .toLowerCase();
    const number = withoutSeparators(query);
    const matches = ({profile: {fullName, memberNumber, phone}}: Member) =>
      containsWords(String(fullName), query) ||
      (number !== '' &&
        [memberNumber, phone].some(text => withoutSeparators(String(text).toLowerCase()).includes(number)));
    const {id, organizationId} = context.var.member.profile;
    const members = world.members
      .filter(({profile}) => profile.organizationId === organizationId)
      .filter(matches)
      .slice(0, 10)
      .map(member => ({
        id: member.profile.id,
        fullName: member.profile.fullName,
        memberNumber: member.profile.memberNumber,
        phoneHint: phoneHint(member),
        hasPhone: Boolean(member.profile.phone),
        kycStatus: member.profile.kycVerifiedAt ? 'VERIFIED' : (member.profile.kycStatus ?? null),
        detailsReady: Boolean(member.profile.nationalId),
        isYou: member.profile.id === id,
      }));
    return ok(context, {members});
  });

  api.post('/station/members/:id/code', context => {
    const member = memberAtTable(world, context, context.req.param('id'));
    const {phone, preferredLanguage} = member.profile;
    if (!phone) return ok(context, {phoneHint: null, inPersonOnly: true, reason: 'no-phone'});
    if (world.stationSms === 'down') {
      return ok(context, {phoneHint: null, inPersonOnly: true, reason: 'not-sent'});
    }
    sendCode(world, PURPOSE, phone, {language: preferredLanguage});
    return ok(context, {phoneHint: phoneHint(member), inPersonOnly: false, reason: null});
  });

  api.post('/station/sessions', async context => {
    const {memberId, confirmation} = await bodyOf(context);
    const member = memberAtTable(world, context, memberId);
    const officer = context.var.member;
    checkConfirmation(world, officer, member, confirmation);
    // Go on with a check that was interrupted, or whose first response was lost.
    const current = sessionsOf(world, member).find(session => isCurrent(world, session));
    if (current && !acceptsEvidence(current)) {
      throw new Refusal(409, 'session_in_review', 'Their identity is already with the reviewers.');
    }
    const session: VerificationSession = current ?? {
      id: crypto.randomUUID(),
      memberId: member.profile.id,
      status: 'PENDING',
      level: 'BASIC',
      createdAt: isoNow(world),
      completedSteps: {},
      evidence: {},
    };
    if (!current) world.verificationSessions.push(session);
    session.officerId = officer.profile.id;
    if (!world.stationChecks.some(({sessionId}) => sessionId === session.id)) {
      world.stationChecks.push({
        sessionId: session.id,
        memberId: member.profile.id,
        officerId: officer.profile.id,
        deviceId: deviceIdOf(context),
      });
    }
    return ok(context, {id: session.id});
  });

  page.action('station-sms', ({choice: state}) => {
    world.stationSms = state as typeof world.stationSms;
  });
  page.section('At the station', () =>
    choice('Codes that officers send to members', 'station-sms', SMS, world.stationSms),
  );
};
