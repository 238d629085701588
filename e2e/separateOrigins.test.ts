import {readFile} from 'node:fs/promises';
import {fileURLToPath} from 'node:url';
import {build, resolveConfig} from 'vite';
import {beforeAll, expect, test, vi} from 'vitest';
import {HEADERS} from '../build/contentPolicy';
import {createServer} from '../server/app';
import {nowIn} from '../server/core/clock';
import {sampleConversationId} from '../server/messaging/sampleChat';
import {sampleId} from '../server/sample/people';
import {CAMERA_FLAGS, lookIntoCamera, showCardToCamera} from './camera';
import {enterPhoneAndPin, newPhone, openApp} from './phone';
import {fileFrom, startServer} from './webHost';

const instructions = await readFile(new URL('../docs/hosting.md', import.meta.url), 'utf8');
/** Returns the names that the instructions list after these words. */
const namesAfter = (beginning: string) => {
  const [, line = ''] = new RegExp(`^- ${beginning} (.*)$`, 'm').exec(instructions) ?? [];
  return [...line.matchAll(/`([^`]+)`/g)].map(([, name]) => name!);
};
const methods = namesAfter('allow the methods');
const headers = namesAfter('allow the headers').map(name => name.toLowerCase());
const exposed = namesAfter('expose the headers');

const practice = createServer();
let app = '';
/** The paths for which browsers have sent a CORS preflight request. */
const preflights: string[] = [];

/**
 * Starts the practice server on an origin of its own. Its CORS headers allow exactly what `docs/hosting.md` asks for.
 */
const startPracticeServer = () =>
  startServer(async request => {
    const corsHeaders = {'Access-Control-Allow-Origin': app, 'Access-Control-Expose-Headers': exposed.join()};
    if (request.method === 'OPTIONS') {
      preflights.push(new URL(request.url).pathname);
      return new Response(null, {
        status: 204,
        headers: {
          ...corsHeaders,
          'Access-Control-Allow-Methods': methods.join(),
          'Access-Control-Allow-Headers': headers.join(),
          'Access-Control-Max-Age': '7200',
        },
      });
    }
    const answer = await practice.fetch(request);
    const given = new Headers(answer.headers);
    for (const [name, value] of Object.entries(corsHeaders)) given.set(name, value);
    return new Response(answer.body, {status: answer.status, headers: given});
  });

beforeAll(async () => {
  const [api, ml, admin] = await Promise.all([
    startPracticeServer(),
    startPracticeServer(),
    startPracticeServer(),
  ]);
  vi.stubEnv('NODE_ENV', 'production');
  vi.stubEnv('VITE_API_BASE_URL', `${api}/api`);
  vi.stubEnv('VITE_ML_BASE_URL', `${ml}/ml`);
  vi.stubEnv('VITE_ADMIN_BASE_URL', admin!);
  vi.stubEnv('VITE_MEDIA_ADDRESSES', api.replace('localhost', 'storage.localhost'));
  const outDir = fileURLToPath(new URL('../node_modules/.cache/separateOrigins/', import.meta.url));
  await build({logLevel: 'error', build: {outDir, emptyOutDir: true}});
  app = await startServer(async request => {
    const file = (await fileFrom(outDir, request)) ?? new Response('Not found', {status: 404});
    for (const [name, value] of Object.entries(HEADERS)) file.headers.set(name, value);
    return file;
  });
});

test('docs/hosting.md lists every header that the host must send', () => {
  for (const [name, value] of Object.entries(HEADERS)) {
    expect(instructions).toContain(`| \`${name}: ${value}\` |`);
  }
});

test.each([
  ['VITE_BUILD_NUMBER', '1.0.2'],
  ['VITE_PUSH_SERVICE', '{apiKey: "A"}'],
  ['VITE_WEB_ADDRESS', 'https://example.org'],
])('the build stops at a wrong %s, which would fail only on phones', async (name, value) => {
  vi.stubEnv(name, value);
  const built = build({logLevel: 'silent', build: {write: false}}).then(() => 'built');
  await expect(built.finally(() => vi.stubEnv(name, undefined))).rejects.toThrow(name);
});

test('the build ignores the space that Windows’ "set" leaves at the end of a setting', async () => {
  vi.stubEnv('VITE_BUILD_NUMBER', '2301 ');
  const {env} = await resolveConfig({}, 'build').finally(() => vi.stubEnv('VITE_BUILD_NUMBER', undefined));
  expect(env.VITE_BUILD_NUMBER).toBe('2301');
});

/** Opens the app on a phone with a camera, and signs a member in. */
async function openAppAs(phoneNumber: string) {
  const page = await openApp(await newPhone({baseURL: app}, CAMERA_FLAGS));
  await enterPhoneAndPin(page, phoneNumber);
  const press = (name: string | RegExp) => page.getByRole('button', {name}).first().click();
  return {page, press};
}

test('a phone sends a CORS preflight before its first request to a path, not before each', async () => {
  const {page} = await openAppAs('0700 000 001');
  const path = '/api/events/me';
  const returnToHome = async () => {
    const answered = page.waitForResponse(answer => answer.url().endsWith(path));
    await page.getByRole('tab', {name: /^Elections/}).click();
    await page.getByRole('tab', {name: /^Home/}).click();
    await answered;
  };
  await returnToHome();
  preflights.length = 0;
  await returnToHome();
  expect(preflights).not.toContain(path);
});

test('a member can save the identity form after her access token has expired', async () => {
  const {page, press} = await openAppAs('0700 000 004');
  await page.getByRole('tab', {name: /^Identity/}).click();
  await press('Fill in your details');
  for (const session of practice.world.sessions) session.accessEndsAt = nowIn(practice.world);
  await press('Save and continue');
  await page.getByText('Step 2 · next').waitFor();
});

test('a member sends a photo in a chat and gets answers live', async () => {
  const {page, press} = await openAppAs('0700 000 001');
  await press(/^Messages/);
  await press(/Esther Moraa/);
  const getsLiveUpdates = () =>
    practice.world.liveStreams.some(({channels}) => channels.includes(`chat:${sampleConversationId.direct}`));
  await expect.poll(getsLiveUpdates).toBe(true);
  const answer = new URLSearchParams({
    id: sampleConversationId.direct,
    writerId: sampleId('esther'),
    text: 'Niko hapa.',
  });
  await practice.fetch(new Request(`${app}/practice/do/write-message`, {method: 'POST', body: answer}));
  // Without live updates, the message would come only with the next request, after 20 seconds.
  await page.getByRole('listitem').getByText('Niko hapa.').waitFor({timeout: 10_000});
  await page.getByRole('textbox').fill('The hall');
  await press('Add a photo or PDF');
  const chooser = page.waitForEvent('filechooser');
  await press('Choose photo');
  const photo = {name: 'hall.png', mimeType: 'image/png', buffer: await page.screenshot()};
  await (await chooser).setFiles(photo);
  const sent = page.getByRole('listitem').filter({hasText: 'The hall'});
  await sent.getByText(/Sent$/).waitFor();
  // Press until the menu opens: a new message ignores presses for a moment.
  const remove = page.getByRole('button', {name: 'Delete'});
  await expect
    .poll(async () => {
      await sent.getByRole('button', {name: 'Reply and more'}).press('Enter');
      return remove.isVisible();
    })
    .toBe(true);
  await remove.click();
  await page.getByRole('alertdialog').getByRole('button', {name: 'Delete'}).click();
  await page.getByText('Message deleted').waitFor();
});

test('a member passes her checks and votes', async () => {
  const {page, press} = await openAppAs('0700 000 005');
  await lookIntoCamera(page, {withCard: false});
  await showCardToCamera(page, 'front-easy-004');
  await press('Piga kura sasa');
  await press('Anza ukaguzi upya wa uso');
  await press('Kagua kitambulisho na ufungue kura');
  const photo = page.locator('img[src*="//storage."]');
  await expect
    .poll(() => photo.evaluate(({naturalWidth}: HTMLImageElement) => naturalWidth))
    .toBeGreaterThan(0);
  for (const next of [/^Endelea/, /^Endelea/, 'Kagua na upige kura']) {
    await page.getByRole('radio').first().click();
    await press(next);
  }
  const receipt = page.getByText('Viti vyote 3 viko kwenye kura moja.');
  await expect
    .poll(async () => {
      await page
        .getByRole('button', {name: 'Piga kura', exact: true})
        .click({timeout: 500})
        .catch(() => {});
      return receipt.isVisible();
    })
    .toBe(true);
});

test('an officer sees the command centre, a page of the admin site', async () => {
  const {page, press} = await openAppAs('0700 000 012');
  await page.getByRole('tab', {name: /^Elections/}).click();
  await press(/^Details.*Party leaders 2026/);
  await press(/^Command centre/);
  await page
    .frameLocator('iframe')
    .getByText(/^Turnout \d+%$/)
    .waitFor();
});
