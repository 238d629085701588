import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import type {UploadJob} from '../uploads/uploadQueue';
import {UploadList} from './UploadList';

afterEach(cleanup);

test('the reason why a photo was refused is shown in full', () => {
  const error =
    'The card lies too far from the camera. The last two digits of its number can’t be read. ' +
    'Lay it on a dark table near a window, hold the phone right above it and take the photo again.';
  const job = {id: '1', key: 'doc-front:s1', label: 'The front of your ID card', status: 'failed', error};
  render(
    <div style={{width: 328}}>
      <UploadList jobs={[{...job, attempts: 1, maxAttempts: 1} as UploadJob]} onRedo={() => {}} />
    </div>,
  );
  const {scrollHeight, clientHeight} = screen.getByText(`Not sent: ${error}`);
  expect(scrollHeight).toBe(clientHeight);
});
