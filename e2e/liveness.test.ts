import {expect, test} from 'vitest';
import {CAMERA_FLAGS} from './camera';
import {obedientMemberScript} from './obedientMember';
import {newPhone, openApp, signIn} from './phone';

test('a member turns, tilts and blinks as asked, says three words, and her recording arrives', async () => {
  const phone = await newPhone({permissions: ['camera', 'microphone']}, CAMERA_FLAGS);
  const practicePage = async () => (await phone.request.get('/practice')).text();
  const [, memberId] = /to-liveness">\s*<input[^>]*value="([^"]+)">\s*<button>Brian/.exec(
    await practicePage(),
  )!;
  await phone.request.post('/practice/do/to-liveness', {form: {memberId: memberId!}});

  const page = await openApp(phone);
  // The page's policy blocks added scripts, but not what a test evaluates.
  await page.evaluate(`(() => { ${await obedientMemberScript()}; globalThis.member = member; })()`);
  await page.evaluate('member.standBefore("amani")');
  await signIn(page, '0700 000 002');
  await page.getByRole('tab', {name: 'Identity'}).click();
  await page.getByRole('button', {name: 'Start the liveness check'}).click();
  await page.getByRole('heading', {name: 'A few head moves, then three words'}).waitFor();
  await page.getByRole('button', {name: 'Start the liveness check'}).last().click();
  // This can take minutes: on a busy machine, the app needs several frames to see each move.
  await page.getByRole('button', {name: 'I’ve said them'}).click({timeout: 180_000});
  await page.getByRole('heading', {name: 'Touch the sensor'}).last().waitFor();
  await page.getByText('Liveness check done', {exact: true}).waitFor({state: 'detached'});
  await expect.poll(practicePage).toMatch(/liveness-proof <code>200/);
});
