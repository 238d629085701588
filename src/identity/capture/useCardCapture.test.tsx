import {act, cleanup, renderHook} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import type {CameraHandle, Picture} from '../../platform/camera';
import {fileExists, listFolder, writeCacheFile} from '../../platform/Files';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {cardJudge, type LiveFrameCheck} from '../cardRead/photoChecks';
import type {CardSide} from './cardSides';
import {type CardCaptureOptions, useCardCapture} from './useCardCapture';

const GOOD: LiveFrameCheck = {
  document_detected: true,
  edges_visible: true,
  text_readable: true,
  glare_detected: false,
  moire_detected: false,
  hologram_detected: false,
  security_score: 0.9,
  feedback: '',
};
const WORN = {...GOOD, text_readable: false, glare_detected: true, security_score: 0.4};

let restoreCamera = () => {};
beforeEach(() => {
  restoreCamera = replaceCamera(() => new MediaStream());
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockRejectedValue(new Error('No room'));
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date']});
});
afterEach(() => {
  cleanup();
  restoreCamera();
});

const picture = async (): Promise<Picture> => ({
  path: await writeCacheFile(new Blob(['a photo'], {type: 'image/jpeg'}), 'jpg'),
  width: 4,
  height: 3,
});

const answerFramesWith = (frameCheck: LiveFrameCheck) =>
  vi.spyOn(cardJudge, 'checkLiveFrame').mockResolvedValue({up: true, frameCheck});

/** Renders the hook with a camera; the live check gives this answer to every frame. */
async function renderCapture(frameCheck: LiveFrameCheck, options: Partial<CardCaptureOptions> = {}) {
  answerFramesWith(frameCheck);
  const takePhoto = vi.fn(picture);
  const {result, rerender} = renderHook((changed: Partial<CardCaptureOptions> | undefined) =>
    useCardCapture({photoFolder: 'test', ...options, ...changed}),
  );
  result.current.cameraRef.current = {takePhoto} as Partial<CameraHandle> as CameraHandle;
  await vi.waitFor(() => expect(result.current.isLive).toBe(true));
  // In small steps: the countdown starts its next timer only after a re-render.
  const advance = async (ms: number) => {
    for (let elapsed = 0; elapsed < ms; elapsed += 500) await act(() => vi.advanceTimersByTimeAsync(500));
  };
  return {card: result, takePhoto, advance, rerender};
}

test('both sides are photographed automatically, with 5 seconds to turn the card over', async () => {
  const {card, advance} = await renderCapture(GOOD);
  await advance(3000);
  await vi.waitFor(() => expect(card.current.photos.front).toBeTruthy());
  expect([card.current.side, card.current.secondsToTurn]).toEqual(['front', 5]);
  await advance(5000);
  expect(card.current.side).toBe('back');
  await advance(3000);
  await vi.waitFor(() => expect(card.current.photos.back).toBeTruthy());

  act(() => card.current.retake('front'));
  await advance(8000);
  await vi.waitFor(() => expect(card.current.photos.front).toBeTruthy());
  expect(card.current.secondsToTurn).toBe(0);

  act(() => {
    card.current.retake('front');
    card.current.retake('back');
  });
  expect([card.current.side, card.current.photos]).toEqual(['front', {front: null, back: null}]);
});

const hidePage = (isHidden: boolean) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isHidden ? 'hidden' : 'visible');
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
};

/** Photographs the card of a member who turns it 4 seconds after the app has asked for the other side. */
async function photographSlowly() {
  let heldSide: CardSide = 'front';
  let msAsked = 0;
  const photographed: string[] = [];
  const onPhoto = (side: CardSide) => photographed.push(`${side}: ${heldSide}`);
  const {card, takePhoto, advance, rerender} = await renderCapture(GOOD, {onPhoto});
  const wait = async (seconds: number, canSee = true) => {
    for (let elapsed = 0; elapsed < seconds; elapsed += 0.5) {
      await advance(500);
      // Storing a photo takes real time, which mustn't count.
      await vi.waitFor(() => expect(photographed).toHaveLength(takePhoto.mock.calls.length), {interval: 1});
      const {side, photos, secondsToTurn} = card.current;
      const wanted = secondsToTurn > 0 ? 'back' : photos[side] ? heldSide : side;
      msAsked = wanted === heldSide || !canSee ? 0 : msAsked + 500;
      if (msAsked >= 4000) heldSide = wanted;
    }
  };
  return {
    photographed,
    wait,
    retake: (...sides: CardSide[]) =>
      act(() => {
        for (const side of sides) card.current.retake(side);
      }),
    takeCall: async () => {
      hidePage(true);
      await wait(30, false);
      hidePage(false);
    },
    lookAt: (side: CardSide) => act(() => card.current.showSide(side)),
    turnCard: () => {
      heldSide = heldSide === 'front' ? 'back' : 'front';
    },
    readHelp: async () => {
      rerender({isPaused: true});
      await wait(30, false);
      rerender({isPaused: false});
    },
  };
}

type Member = Awaited<ReturnType<typeof photographSlowly>>;
const both = ['front: front', 'back: back'];
const retakeFront = async ({wait, retake}: Member) => {
  await wait(12);
  retake('front');
  await wait(2);
};

// The front is photographed after 3 seconds. A refused photo is retaken in the same way as by hand.
test.each<[string, ((member: Member) => unknown)[], string[]]>([
  ['usually', [], both],
  ['if she retakes the front', [retakeFront], [...both, 'front: front']],
  ['if she retakes the back', [m => m.wait(12), m => m.retake('back')], [...both, 'back: back']],
  ['if she retakes both', [m => m.wait(12), m => m.retake('front', 'back')], [...both, ...both]],
  [
    'if she retakes the front, then the back',
    [retakeFront, m => m.wait(12), m => m.retake('back')],
    [...both, 'front: front', 'back: back'],
  ],
  [
    'if the front is refused before she turns',
    [m => m.wait(4), m => m.retake('front')],
    ['front: front', ...both],
  ],
  [
    'if the front is refused after she has turned',
    [m => m.wait(7.5), m => m.retake('front')],
    ['front: front', ...both],
  ],
  [
    'if the front is refused while the back is next',
    [m => m.wait(9), m => m.retake('front')],
    ['front: front', ...both],
  ],
  ['after a call', [m => m.takeCall()], both],
  ['after a call while she turns', [m => m.wait(4), m => m.takeCall()], both],
  ['after a call while she turns back', [retakeFront, m => m.takeCall()], [...both, 'front: front']],
  [
    'after a call during which she has turned it to the front',
    [m => m.wait(9), m => m.turnCard(), m => m.takeCall()],
    both,
  ],
  [
    'if she has looked at the front’s photo before she turns',
    [m => m.wait(9), m => m.turnCard(), m => m.lookAt('front'), m => m.wait(2), m => m.lookAt('back')],
    both,
  ],
  [
    'if she has looked at the front’s photo after she has turned, and retakes it',
    [m => m.wait(9), m => m.lookAt('front'), m => m.retake('front')],
    ['front: front', ...both],
  ],
  [
    'if she retakes the front after a call',
    [m => m.wait(12), m => m.takeCall(), m => m.retake('front')],
    [...both, 'front: front'],
  ],
  ['after she has read the help', [m => m.readHelp()], both],
  ['after she has read the help while she turns', [m => m.wait(4), m => m.readHelp()], both],
  [
    'after she has read the help while she turns back',
    [retakeFront, m => m.readHelp()],
    [...both, 'front: front'],
  ],
])('a member who turns her card slowly has the right side photographed %s', async (_, steps, expected) => {
  const member = await photographSlowly();
  for (const step of steps) await step(member);
  await member.wait(30);
  expect(member.photographed).toEqual(expected);
});

test('a screen reader says how to hold the card, what is photographed and when to turn it', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {card, advance} = await renderCapture({...WORN, document_detected: false});
  await advance(4000);
  answerFramesWith(WORN);
  await advance(4000);
  answerFramesWith(GOOD);
  await advance(2500);
  await vi.waitFor(() => expect(card.current.photos.front).toBeTruthy());
  act(() => card.current.scanBackNow());
  await advance(3000);
  await vi.waitFor(() => expect(card.current.photos.back).toBeTruthy());
  expect(say.mock.calls.flat()).toEqual([
    'Position your ID card within the frame',
    'Turn the card away from the light',
    'Hold still',
    'The front is photographed. Now turn the card. The back follows in 5 seconds.',
    'Hold still',
    'The back is photographed.',
  ]);
});

test('a worn card that the live check keeps refusing can be photographed by hand, also after reading the help', async () => {
  const {card, advance, rerender} = await renderCapture(WORN);
  const readHelp = async () => {
    rerender({isPaused: true});
    await advance(30_000);
    rerender({isPaused: false});
  };
  await advance(15_000);
  await readHelp();
  expect(card.current.manualPhotoReason).toBeNull();
  await advance(8000);
  await readHelp();
  expect(card.current.manualPhotoReason).toBe('refused');
  await act(() => card.current.capture());
  expect(card.current.photos.front).toBeTruthy();
});

test('while the live check is down, the member can take the photo herself and fewer requests are sent', async () => {
  const {card, advance} = await renderCapture(WORN);
  const requests = vi.spyOn(cardJudge, 'checkLiveFrame').mockResolvedValue({up: false, frameCheck: null});
  await advance(6000);
  expect(card.current.manualPhotoReason).toBe('down');
  await advance(120_000);
  expect(requests.mock.calls.length).toBeLessThan(40);
});

test('a photo that arrives after a retake, or after the page was closed, is deleted', async () => {
  const {card, takePhoto} = await renderCapture(WORN, {photoFolder: 'late'});
  const [first, second] = [await picture(), await picture()];
  const late = [Promise.withResolvers<Picture>(), Promise.withResolvers<Picture>()];
  takePhoto.mockReturnValueOnce(late[0]!.promise).mockReturnValueOnce(late[1]!.promise);
  // A photo is first moved to its folder, and then deleted there.
  const expectDeleted = async ({path}: Picture) => {
    await vi.waitFor(async () => expect(await fileExists(path)).toBe(false));
    await vi.waitFor(async () => expect(await listFolder('identity/late')).toEqual([]));
  };
  act(() => void card.current.capture());
  act(() => card.current.retake('front'));
  late[0]!.resolve(first);
  await expectDeleted(first);
  expect(card.current.photos.front).toBeNull();

  act(() => void card.current.capture());
  cleanup();
  late[1]!.resolve(second);
  await expectDeleted(second);
});

test('after two unreadable photos the member is asked to photograph both sides again', async () => {
  const {card} = await renderCapture(WORN);
  act(() => card.current.noteUnreadable('first'));
  act(() => card.current.noteUnreadable('first'));
  expect(card.current.needsNewPhotos).toBe(false);
  act(() => card.current.noteUnreadable('second'));
  expect(card.current.needsNewPhotos).toBe(true);
  act(() => card.current.startOver());
  expect(card.current.needsNewPhotos).toBe(false);
});
