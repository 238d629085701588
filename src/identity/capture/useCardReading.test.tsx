import {cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {cardJudge, type DocumentPhotoCheck} from '../cardRead/photoChecks';
import type {CardCapture} from './useCardCapture';
import {useCardReading} from './useCardReading';

afterEach(cleanup);

const answer = (is_real_document: boolean | null): DocumentPhotoCheck => ({
  is_real_document,
  document_type: 'NATIONAL_ID',
  confidence: 12,
  extracted_fields: null,
  error: null,
});

const spyOnPhotoCheck = () => vi.spyOn(cardJudge, 'checkPhoto');

/** Renders the hook for a card whose front photo can be replaced again and again. */
function renderReading({isInUse = false} = {}) {
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockRejectedValue(new Error('No room'));
  const retake = vi.fn();
  const onRefused = vi.fn();
  const {result, rerender} = renderHook(
    ({front}: {front: string}) => {
      const photos = {front, back: null};
      const card = {photos, retake, noteUnreadable: () => {}, recentHit: () => null} as Partial<CardCapture>;
      return useCardReading({card: card as CardCapture, isInUse: () => isInUse, onRefused});
    },
    {initialProps: {front: 'first'}},
  );
  return {reading: result, retake, onRefused, photograph: (front: string) => rerender({front})};
}

test('a refused photo is retaken once; the next one is kept even if it is refused too', async () => {
  spyOnPhotoCheck().mockResolvedValue(answer(false));
  const {reading, retake, onRefused, photograph} = renderReading();
  await vi.waitFor(() => expect(retake).toHaveBeenCalledWith('front'));
  photograph('second');
  expect(reading.current.front).toEqual({isChecking: true, answer: null});
  await vi.waitFor(() => expect(reading.current.front.isChecking).toBe(false));
  expect(reading.current.front.answer?.is_real_document).toBe(false);
  expect([retake.mock.calls.length, onRefused.mock.calls.length]).toEqual([1, 1]);
});

test.each([
  ['came to no verdict', {...answer(false), error: 'Too dark'}, false],
  ['is missing', null, false],
  ['comes after its upload has begun', answer(false), true],
])('a photo is kept if the answer about it %s', async (_, given, isInUse) => {
  spyOnPhotoCheck().mockResolvedValue(given);
  const {reading, retake} = renderReading({isInUse});
  await vi.waitFor(() => expect(reading.current.front.isChecking).toBe(false));
  expect(retake).not.toHaveBeenCalled();
});

test('an answer about a photo that has been replaced is ignored', async () => {
  const late = Promise.withResolvers<DocumentPhotoCheck>();
  const check = spyOnPhotoCheck().mockReturnValueOnce(late.promise).mockResolvedValue(answer(true));
  const {reading, retake, photograph} = renderReading();
  await vi.waitFor(() => expect(check).toHaveBeenCalled());
  photograph('second');
  late.resolve(answer(false));
  await vi.waitFor(() => expect(reading.current.front.answer?.is_real_document).toBe(true));
  expect(retake).not.toHaveBeenCalled();
});
