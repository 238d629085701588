import {cleanup, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import {queryAllBySpokenLabel} from '../../ui/testing';
import {cardJudge, type DocumentPhotoCheck} from '../cardRead/photoChecks';
import {useKYCStore} from '../kycStore';
import {sendUpload} from '../uploads/identityUploads';
import {uploadQueue} from '../uploads/uploadQueue';

let restoreCamera = () => {};
afterEach(async () => {
  restoreCamera();
  await page.viewport(414, 896);
  useKYCStore.getState().reset();
});

/**
 * Signs in as Brian, photographs the front of his card and skips the back. `before` runs before he opens the page,
 * `beforeSkip` while the camera looks for the back.
 */
async function photographFront(
  before = (_sessionId: string) => {},
  beforeSkip = async (_server: ReturnType<typeof practice>) => {},
) {
  const server = practice();
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  useKYCStore.getState().setSessionId(id);
  before(id);
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));

  const {route, navigation} = openScreen('DocumentCapture');
  // The photo needs several checks of the preview, and each may be slow on a busy machine.
  (await screen.findByRole('button', {name: 'Ready — scan now'}, {timeout: 40_000})).click();
  await beforeSkip(server);
  await press('button', 'Skip the back and continue to the selfie');
  await expect.poll(route).toMatchObject({name: 'SelfieCapture'});
  return {session, navigation};
}

test('the front of the card alone is enough, and is sent to the verification in which it was taken', async () => {
  const {session} = await photographFront();
  await expect
    .poll(() => session.completedSteps.document_capture)
    .toMatchObject({
      data: {frontCaptured: true, backCaptured: false, deviceMrz: {success: false}},
    });
  await expect.poll(() => session.evidence.front).toBeTruthy();
});

test('a member who leaves the page after both photos needn’t take them again', async () => {
  const {signInAs, world} = practice();
  await signInAs('brian');
  world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  openScreen('DocumentCapture');
  (await screen.findByRole('button', {name: 'Ready — scan now'}, {timeout: 40_000})).click();
  await screen.findByRole('button', {name: 'Retake the back'}, {timeout: 40_000});
  cleanup();
  await expect
    .poll(() => world.verificationSessions.at(-1)!.completedSteps.document_capture)
    .toMatchObject({data: {frontCaptured: true, backCaptured: true}});
});

test('a member who skips the back needn’t repeat an earlier photo of it that was refused', async () => {
  await photographFront(sessionId =>
    sendUpload({kind: 'doc-back', sessionId, file: 'file:///not/there.jpg'}),
  );
  await expect.poll(() => uploadQueue.list().filter(({status}) => status !== 'done')).toEqual([]);
});

test('a member whose card’s back the live check keeps refusing can still skip it', async () => {
  await photographFront(
    () => {},
    async server => {
      server.world.cardPhotoFinding = 'glare';
      // As if 20 seconds had passed.
      vi.spyOn(ManualFallbackTimer.prototype, 'begin').mockImplementation(function (
        this: ManualFallbackTimer,
      ) {
        Reflect.get(this, 'onEnd')();
      });
      await screen.findByRole('button', {name: 'Take the photo'});
    },
  );
});

test('a photo that was sent before its check had ended is not retaken', async () => {
  const verdict = Promise.withResolvers<DocumentPhotoCheck>();
  vi.spyOn(cardJudge, 'checkPhoto').mockReturnValueOnce(verdict.promise);
  const {session, navigation} = await photographFront();
  await expect.poll(() => session.evidence.front).toBeTruthy();
  navigation.goBack();
  await press('tab', /Front/);
  await says(/Checking the photo/);
  verdict.resolve({
    is_real_document: false,
    document_type: null,
    confidence: 12,
    extracted_fields: null,
    error: null,
  });
  await says(/You can go on with it/);
});

test.each([
  ['another app uses', 'NotReadableError', /^The camera does not open/],
  ['was allowed only once', 'NotAllowedError', 'Allow the camera'],
])('a camera that %s is reported, and opens once it is available again', async (_, problem, message) => {
  await practice().signInAs('brian');
  let isAvailable = false;
  restoreCamera = replaceCamera(() => {
    if (isAvailable) return cameraShowing(CARD_PHOTOS['front-easy-004']!);
    throw new DOMException('No picture', problem);
  });
  openScreen('DocumentCapture');
  await says(message);
  isAvailable = true;
  await waitFor(() => {
    screen.queryByRole('button', {name: 'Allow camera'})?.click();
    expect(screen.queryByText(message)).toBeNull();
  });
  await says('Live');
});

test('the camera doesn’t look for the card while the member reads the help', async () => {
  await practice().signInAs('brian');
  const {calls} = vi.spyOn(cardJudge, 'checkLiveFrame').mockResolvedValue({up: true, frameCheck: null}).mock;
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  openScreen('DocumentCapture');
  await expect.poll(() => calls.length).toBeGreaterThan(0);
  await press('button', 'Help');
  await says('For a clean read');
  const {length: countBefore} = calls;
  await new Promise(resolve => setTimeout(resolve, 1200));
  expect(calls).toHaveLength(countBefore);
  await press('button', 'Got it');
  await expect.poll(() => calls.length).toBeGreaterThan(countBefore);
});

/** Returns the pairs of texts over the camera's picture that overlap. */
function overlappingTexts() {
  const words = /^(Turn the card|Front · card|Live$|Card found|Four|Text sharp|No glare|Not a screen)/i;
  const chips = screen.queryAllByText(words).map(text => ({text, ...text.getBoundingClientRect().toJSON()}));
  return chips.flatMap((one, at) =>
    chips
      .slice(at + 1)
      .filter(other => one.top < other.bottom && other.top < one.bottom)
      .filter(other => one.left < other.right && other.left < one.right)
      .map(other => `${one.text.textContent} / ${other.text.textContent}`),
  );
}

test('on a small phone the texts over the camera’s picture don’t overlap', async () => {
  const server = practice();
  server.world.cardPhotoFinding = 'glare';
  await server.signInAs('brian');
  await page.viewport(360, 740);
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  openScreen('DocumentCapture');
  await expect.poll(() => queryAllBySpokenLabel('Not a screen, passed').length, {timeout: 40_000}).toBe(1);
  await says('Live');
  expect(overlappingTexts()).toEqual([]);
  await page.viewport(360, 660);
  await expect.poll(() => screen.queryByText('Live')).toBeNull();
  expect(overlappingTexts()).toEqual([]);
});
