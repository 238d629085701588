import {createHash} from 'node:crypto';
import {readFile, writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import type {Plugin} from 'vite';

function originOf(address: string | undefined) {
  if (!address) return '';
  // Without this check, "api.example.org:8443" would be accepted, and the policy would then block requests to it.
  if (!/^https?:\/\//.test(address)) throw new Error(`"${address}" needs its https:// in front.`);
  return new URL(address).origin;
}

/** The addresses that the push service's client asks for the phone's push token. */
const PUSH_ADDRESSES = 'https://fcmregistrations.googleapis.com https://firebaseinstallations.googleapis.com';

/** Returns the page's content security policy. */
function policyFor(page: string, env: Record<string, string>) {
  const api = originOf(env.VITE_API_BASE_URL);
  const ml = originOf(env.VITE_ML_BASE_URL);
  // Without an API address, this is the practice server's admin site. If the app isn't on localhost, that site is on the
  // app's own origin, which is allowed anyway.
  const admin = api ? originOf(env.VITE_ADMIN_BASE_URL) : 'http://admin.localhost:*';
  // Organisations can keep photos, logos and recordings on any host.
  const mediaHosts = env.VITE_MEDIA_ADDRESSES?.trim().split(/\s+/).map(originOf).join(' ') || 'https:';
  // The practice server serves candidates' photos from storage.localhost.
  const media = api ? `${api} ${mediaHosts}` : `${mediaHosts} http://storage.localhost:*`;
  const push = env.VITE_PUSH_SERVICE ? PUSH_ADDRESSES : '';
  const inlineScripts = [...page.matchAll(/<script(?: type="importmap")?>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );
  const policy = {
    'default-src': "'self'",
    'script-src': `'self' 'wasm-unsafe-eval' ${inlineScripts.join(' ')}`,
    'style-src': "'self' 'unsafe-inline'",
    'img-src': `'self' blob: data: ${media}`,
    'media-src': `'self' blob: ${media}`,
    'connect-src': `'self' ${api} ${ml} ${admin} ${push}`,
    'frame-src': `'self' ${admin}`,
    'object-src': "'none'",
    'base-uri': "'none'",
    'form-action': "'none'",
  };
  return Object.entries(policy)
    .map(([directive, allowed]) => `${directive} ${allowed}`.replace(/\s+/g, ' ').trim())
    .join('; ');
}

/** The headers that the host sends with every response. None changes with a release: a host is set up only once. */
export const HEADERS = {
  // Browsers ignore `frame-ancestors` in the page's own policy.
  'Content-Security-Policy': "frame-ancestors 'self'",
  'Cross-Origin-Opener-Policy': 'same-origin-allow-popups',
  'X-Content-Type-Options': 'nosniff',
  'Strict-Transport-Security': 'max-age=31536000',
};

/**
 * Puts the content security policy into the page. If the host sent it, a phone could get a new page with the old
 * policy, which blocks the new page's scripts: the screen would stay blank.
 */
export const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  writeBundle: {
    order: 'post',
    sequential: true,
    async handler({dir = ''}) {
      const file = join(dir, 'index.html');
      const page = await readFile(file, 'utf8');
      const policy = `<meta http-equiv="Content-Security-Policy" content="${policyFor(page, this.environment.config.env)}">`;
      await writeFile(file, page.replace('<head>', `<head>\n    ${policy}`));
      const {env, logger} = this.environment.config;
      if (!env.VITE_API_BASE_URL) return;
      const lines = Object.entries(HEADERS).map(([name, value]) => `  ${name}: ${value}`);
      logger.info(`\nThe host sends these headers with every answer:\n${lines.join('\n')}`);
    },
  },
};
