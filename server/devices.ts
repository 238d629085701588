import {html} from 'hono/html';
import {asNumber, asText} from '../src/core/readers';
import {badRequest, bodyOf, ok} from './core/answers';
import {isoNow} from './core/clock';
import type {EndpointFamily} from './core/server';

/** One installation of the app, as its last heartbeat described it. */
export interface Device {
  deviceId: string;
  /** Who was signed in at the last heartbeat, and in which session. */
  memberId: string | null;
  sessionId: string | null;
  pushToken: string | null;
  model: string;
  appVersionName: string;
  seenAt: string;
}

/** The newest build of the app, as the organisation offers it for download. */
export interface Release {
  versionName: string;
  versionCode: number;
  /** Older builds may no longer vote. */
  minSupportedVersionCode: number;
  releaseNotes: string;
}

/** Installations of the app, and its updates. */
export const devices: EndpointFamily = ({api, page}, world) => {
  api.post('/public/app/devices/heartbeat', async context => {
    const heartbeat = await bodyOf(context);
    const deviceId = asText(heartbeat.deviceId);
    if (!deviceId || heartbeat.platform !== 'ANDROID') throw badRequest('deviceId and platform are needed.');
    const existing = world.devices.find(device => device.deviceId === deviceId);
    // A heartbeat without a push token keeps the known one; an empty push token removes it.
    const pushToken =
      heartbeat.pushToken === undefined ? (existing?.pushToken ?? null) : asText(heartbeat.pushToken) || null;
    const device: Device = {
      deviceId,
      memberId: context.var.member?.profile.id ?? null,
      sessionId: context.var.session?.id ?? null,
      pushToken,
      model: asText(heartbeat.model),
      appVersionName: asText(heartbeat.appVersionName),
      seenAt: isoNow(world),
    };
    if (existing) Object.assign(existing, device);
    else world.devices.push(device);
    return ok(context, {received: true});
  });

  api.get('/public/app/update-check', context => {
    const installed = asNumber(context.req.query('versionCode'));
    if (installed === null || !context.req.query('platform'))
      throw badRequest('platform and versionCode are needed.');
    const {release} = world;
    const isOlder = release !== null && installed < release.versionCode;
    return ok(context, {
      updateAvailable: isOlder,
      updateRequired: isOlder && installed < release.minSupportedVersionCode,
      latestVersionName: release?.versionName ?? null,
      latestVersionCode: release?.versionCode ?? null,
      minSupportedVersionCode: release?.minSupportedVersionCode ?? 0,
      downloadUrl: isOlder ? new URL('/practice#update', context.req.url).href : null,
      sizeBytes: isOlder ? 31_457_280 : null,
      releaseNotes: release?.releaseNotes ?? null,
    });
  });

  page.action('release', ({versionName = '', versionCode, minSupported, releaseNotes = ''}) => {
    world.release = versionName
      ? {
          versionName,
          versionCode: Number(versionCode),
          minSupportedVersionCode: Number(minSupported) || 0,
          releaseNotes,
        }
      : null;
  });
  page.section(
    'App updates',
    () => html`<p id="update">
        ${world.release ? html`Version <code>${world.release.versionName}</code> is offered.` : 'No newer version is offered.'}
      </p>
      <form method="post" action="/practice/do/release">
        <label>Version, or nothing to withdraw it <input name="versionName" placeholder="9.0.0"></label>
        <label>Its number <input name="versionCode" type="number" value="9000"></label>
        <label>Older than this may not vote <input name="minSupported" type="number" value="0"></label>
        <label>Notes <textarea name="releaseNotes" rows="2">- New: receipts can be shared
- Fixed: sign-in on older phones</textarea></label>
        <button>Offer</button>
      </form>`,
  );
};
