import {render, screen, within} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {press} from '../../app/testing';
import {OutboxBubble} from './OutboxBubble';

test('a member is asked before a refused photo is deleted with its caption', async () => {
  const item = {
    jobId: 'message',
    uploadId: 'photo',
    body: 'The hall',
    file: {uri: '', name: 'hall.jpg', type: 'image/jpeg'},
    createdAt: '',
    status: 'refused',
    error: null,
  } as const;
  const discard = vi.fn();
  render(<OutboxBubble item={item} onRetry={() => {}} onDiscard={discard} />);
  await press('button', 'Delete');
  expect(discard).not.toHaveBeenCalled();
  within(screen.getByRole('alertdialog')).getByRole('button', {name: 'Delete'}).click();
  await expect.poll(() => discard.mock.calls).toEqual([[item]]);
});
