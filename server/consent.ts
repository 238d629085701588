import {html} from 'hono/html';
import {badRequest, bodyOf, ok} from './core/answers';
import {isoNow} from './core/clock';
import type {EndpointFamily} from './core/server';
import {type SampleName, sampleId} from './sample/people';

export interface Consents {
  requiredVersion: string;
  byMember: Record<string, {version: string; purposes: string[]; acceptedAt: string}>;
}

export const REQUIRED_PURPOSES = ['membership_register', 'identity_verification', 'elections_and_receipts'];
const PURPOSES = [...REQUIRED_PURPOSES, 'organisation_messages'];
const VERSION = '2026-11';

export const sampleConsents = (memberIds: string[]): Consents => {
  const undecided: SampleName = 'imani';
  const agreed = {version: VERSION, purposes: PURPOSES, acceptedAt: '2026-02-11T08:45:00.000Z'};
  return {
    requiredVersion: VERSION,
    byMember: Object.fromEntries(
      memberIds.filter(id => id !== sampleId(undecided)).map(id => [id, {...agreed}]),
    ),
  };
};

/** What each member has agreed to. The organisation can ask everybody again with a new version. */
export const consent: EndpointFamily = ({api, page}, world) => {
  const {consents} = world;

  api.get('/users/me/consent', context => {
    const {requiredVersion, byMember} = consents;
    return ok(context, {current: byMember[context.var.member.profile.id] ?? null, requiredVersion});
  });

  api.post('/users/me/consent', async context => {
    const {version, purposes} = await bodyOf(context);
    if (version !== consents.requiredVersion)
      throw badRequest(`Version ${consents.requiredVersion} is needed.`);
    const agreed = PURPOSES.filter(purpose => Array.isArray(purposes) && purposes.includes(purpose));
    if (!REQUIRED_PURPOSES.every(purpose => agreed.includes(purpose))) {
      throw badRequest('The first three purposes are needed.');
    }
    const record = {version: consents.requiredVersion, purposes: agreed, acceptedAt: isoNow(world)};
    consents.byMember[context.var.member.profile.id] = record;
    return ok(context, {current: record});
  });

  api.post('/users/me/consent/withdraw', context => {
    delete consents.byMember[context.var.member.profile.id];
    return ok(context, {current: null});
  });

  page.action('consent-version', ({version}) => {
    if (version?.trim()) consents.requiredVersion = version.trim();
  });
  page.section(
    'Consent',
    () => html`<p>Members agree to version <code>${consents.requiredVersion}</code>. After a change everybody is asked again at the next sign-in or start.</p>
      <form method="post" action="/practice/do/consent-version">
        <label>New version <input name="version" placeholder="2027-01" required></label>
        <button>Ask everybody again</button>
      </form>`,
  );
};
