import {describe, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {fileExists, writeCacheFile} from '../../platform/Files';
import {cardJudge} from './photoChecks';

const photo = () => writeCacheFile(new Blob(['a photo'], {type: 'image/jpeg'}), 'jpg');

describe('a live frame is judged and its snapshot deleted', () => {
  test.each([
    ['good', {up: true, frameCheck: {document_detected: true, security_score: 0.92, feedback: 'Hold still'}}],
    ['unavailable', {up: false, frameCheck: null}],
  ] as const)('with the simulated finding "%s"', async (finding, judgement) => {
    practice().world.cardPhotoFinding = finding;
    const path = await photo();
    const check = await cardJudge.checkLiveFrame({
      takeSnapshot: async () => ({path, width: 1280, height: 960}),
    });
    expect(check).toMatchObject(judgement);
    await vi.waitFor(async () => expect(await fileExists(path)).toBe(false));
  });

  test('if the camera has no picture, the check counts as down', async () => {
    const takeSnapshot = () => Promise.reject(new Error('No picture'));
    expect(await cardJudge.checkLiveFrame({takeSnapshot})).toEqual({up: false, frameCheck: null});
  });
});

test('a photo of a card is checked; if the server gives no answer, there is no verdict', async () => {
  const {world} = practice();
  world.cardPhotoFinding = 'screen';
  expect(await cardJudge.checkPhoto(await photo(), 'back')).toMatchObject({
    is_real_document: false,
    confidence: 12,
    error: null,
  });
  world.cardPhotoFinding = 'unavailable';
  expect(await cardJudge.checkPhoto(await photo(), 'back')).toBeNull();
  expect(await cardJudge.checkPhoto('file:///cache/gone.jpg', 'back')).toBeNull();
});

test('a photo is not sent to the check if the last frame took over 4 seconds, because the answer would come too late', async () => {
  const {requestsTo} = practice();
  const camera = {takeSnapshot: async () => ({path: await photo(), width: 1280, height: 960})};
  const {fetch} = globalThis;
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const checksAfterFrameOf = async (seconds: number) => {
    vi.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
      now += seconds * 1000;
      return fetch(...request);
    });
    await cardJudge.checkLiveFrame(camera);
    await cardJudge.checkPhoto(await photo(), 'front');
    return requestsTo('/ml/ai/verify-document').length;
  };
  expect(await checksAfterFrameOf(4.5)).toBe(0);
  expect(await checksAfterFrameOf(3)).toBe(1);
});
