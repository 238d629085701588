import type {MiddlewareHandler} from 'hono';
import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {canUseStationMode} from '../../src/elections/roles';
import {attestedKey} from '../appKeys';
import {badRequest, bodyOf, ok, Refusal} from '../core/answers';
import {HOUR, isoNow, nowIn} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {newNonce} from '../core/signatures';
import {mbuyu} from '../sample/organisations';
import type {World} from '../world';

/** A tablet that an organisation has approved as a polling station. */
export interface Station {
  deviceId: string;
  keyId: string;
  label: string;
  organizationId: string;
  enrolledAt: string;
}

/** Lets an officer approve one tablet. */
export interface StationCode {
  code: string;
  organizationId: string;
  label: string;
  endsAt: number;
  challenge?: string;
}

const CODE_SYMBOLS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
const newCode = () =>
  Array.from(
    crypto.getRandomValues(new Uint8Array(8)),
    byte => CODE_SYMBOLS[byte % CODE_SYMBOLS.length],
  ).join('');

/** The tablet whose key has signed this request. */
export const stationOf = (world: World, keyId: string | undefined) =>
  world.stations.find(station => station.keyId === keyId);

const staffOnly: MiddlewareHandler<RequestEnv> = async (context, next) => {
  if (canUseStationMode(context.var.member.profile)) return next();
  throw new Refusal(403, 'station_staff_only', 'Only staff of this organisation can use station mode.');
};

/** Approves tablets as polling stations. All other station requests must come from an officer on an approved tablet. */
export const stations: EndpointFamily = ({api, page}, world) => {
  const validCode = (code: unknown) => {
    const enrolment = world.stationCodes.find(known => known.code === code && known.endsAt > nowIn(world));
    if (enrolment) return enrolment;
    throw new Refusal(400, 'station_code_invalid', 'That code is wrong, used or expired.');
  };

  api.use('/station/*', staffOnly);
  api.use('/station/*', async (context, next) => {
    const isEnrolling = context.req.path.startsWith('/api/station/enrol');
    if (isEnrolling || stationOf(world, context.req.header('X-QM-Key-Id'))) return next();
    throw new Refusal(403, 'station_device_required', 'This needs an approved station tablet.');
  });

  api.post('/station/enrol/challenge', async context => {
    const enrolment = validCode((await bodyOf(context)).code);
    enrolment.challenge = crypto.randomUUID();
    return ok(context, {challenge: enrolment.challenge});
  });

  api.post('/station/enrol', async context => {
    const {code, challenge, chain} = await bodyOf(context);
    const given = validCode(code);
    const {organizationId} = context.var.member.profile;
    if (!given.challenge || given.challenge !== challenge) throw badRequest('This challenge was used.');
    if (given.organizationId !== organizationId) {
      throw new Refusal(400, 'station_code_invalid', 'That code belongs to another organisation.');
    }
    const publicKey = await attestedKey(chain, asText(challenge));
    world.stationCodes = world.stationCodes.filter(other => other !== given);
    const station: Station = {
      deviceId: crypto.randomUUID(),
      keyId: crypto.randomUUID(),
      label: given.label,
      organizationId,
      enrolledAt: isoNow(world),
    };
    world.stations.push(station);
    world.appKeys.push({keyId: station.keyId, organizationId, publicKey, revoked: false});
    const {id, name} = world.organisations.find(organisation => organisation.id === organizationId)!;
    return ok(context, {
      ...station,
      organization: {id, name},
      securityLevel: 'SOFTWARE',
      nonce: newNonce(world, station.keyId),
    });
  });

  page.action('station-code', ({label}) => {
    world.stationCodes.push({
      code: newCode(),
      organizationId: mbuyu.id,
      label: label?.trim() || 'Stream 1',
      endsAt: nowIn(world) + HOUR,
    });
  });
  page.action('revoke-station', ({keyId}) => {
    for (const key of world.appKeys) key.revoked ||= key.keyId === keyId;
  });
  page.section(
    'Station devices',
    () => html`
      <p>An officer types a code on her tablet: Profile, "Station mode". Each code is good for one tablet.</p>
      <form method="post" action="/practice/do/station-code">
        <label>Name of the tablet <input name="label" placeholder="Stream 1"></label>
        <button>Make a code</button>
      </form>
      <ul>
        ${world.stationCodes.map(({code, label}) => html`<li class="on">${label}: <code>${code}</code></li>`)}
        ${world.stations.map(({keyId, label}) => {
          const isRevoked = world.appKeys.some(key => key.keyId === keyId && key.revoked);
          return html`<li class="row">${label} ${isRevoked ? 'revoked' : button('Revoke', 'revoke-station', {keyId})}</li>`;
        })}
      </ul>
    `,
  );
};
