import {html} from 'hono/html';
import {asText} from '../src/core/readers';
import {ok, Refusal} from './core/answers';
import {nowIn, SECOND} from './core/clock';
import {choice} from './core/page';
import type {EndpointFamily} from './core/server';
import {storeFile} from './files';
import type {Member} from './members';
import type {World} from './world';

/** The results that a re-check before a ballot can have. A person chooses one of these on the practice page. */
const FINDINGS = {
  match: 'They match',
  otherFace: 'The face is not like the selfie of the verification',
  otherCard: 'The ID card says something else than the verified one',
};
export type RecheckFinding = keyof typeof FINDINGS;

/** The member gets this token after the face re-check. It lets her cast her ballot in this election for a while. */
export interface RecheckToken {
  token: string;
  memberId: string;
  electionId: string;
  endsAt: number;
}

const LIFETIMES = {600: '10 minutes', 60: '1 minute', 5: '5 seconds'};

/** Throws unless the member may cast a ballot with this token now. */
export function checkRecheckToken(world: World, member: Member, electionId: string, token: unknown) {
  const stored = world.recheckTokens.find(
    recheckToken =>
      recheckToken.token === token &&
      recheckToken.memberId === member.profile.id &&
      recheckToken.electionId === electionId,
  );
  if (!stored || stored.endsAt <= nowIn(world)) {
    throw new Refusal(403, 'forbidden', 'Your re-check has expired. Please do it again.');
  }
}

/** The re-checks of face and ID card that a verified member passes before she votes. */
export const recheck: EndpointFamily = ({api, page}, world) => {
  api.post('/verification/re-auth-upload', async context => {
    const {member} = context.var;
    const form = await context.req.formData();
    await storeFile(world, form.get('selfie'), ['image/jpeg'], member.profile.id);
    if (world.recheckFinding === 'otherFace') {
      return ok(context, {verified: false, error: 'Your face did not match your verification selfie.'});
    }
    const recheckToken: RecheckToken = {
      token: crypto.randomUUID(),
      memberId: member.profile.id,
      electionId: asText(form.get('electionId')),
      endsAt: nowIn(world) + world.settings.recheckSeconds * SECOND,
    };
    world.recheckTokens.push(recheckToken);
    return ok(context, {
      verified: true,
      reAuthToken: recheckToken.token,
      expiresIn: world.settings.recheckSeconds,
    });
  });

  api.post('/verification/re-auth-doc-verify', async context => {
    const {member} = context.var;
    const form = await context.req.formData();
    await storeFile(world, form.get('front'), ['image/jpeg'], member.profile.id);
    if (form.has('back')) await storeFile(world, form.get('back'), ['image/jpeg'], member.profile.id);
    return ok(
      context,
      world.recheckFinding === 'otherCard'
        ? {verified: false, mismatches: ['The ID number differs', 'The date of birth differs']}
        : {verified: true},
    );
  });

  page.action('recheck-finding', ({choice: finding}) => {
    world.recheckFinding = finding as RecheckFinding;
  });
  page.action('recheck-lifetime', ({choice: seconds}) => {
    world.settings.recheckSeconds = Number(seconds);
  });
  page.section('Before a ballot', () => {
    const {recheckSeconds} = world.settings;
    return html`
      ${choice('Face and ID card of who wants to vote', 'recheck-finding', FINDINGS, world.recheckFinding)}
      ${choice('A re-check is good for', 'recheck-lifetime', LIFETIMES, String(recheckSeconds))}
    `;
  });
};
