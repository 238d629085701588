import {render} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {prepare, Start} from './Start';
import {says} from './testing';

test('if another window takes over during the start, this one says that the app is already open', async () => {
  practice();
  const start = await prepare();
  expect(start.problem).toBeNull();
  await navigator.locks.request('quillmere.window', {steal: true}, () => {});
  render(<Start {...start} />);
  await says('Quillmere is already open');
});
