import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {readMessages} from '../records';
import {PinnedCard} from './PinnedCard';

afterEach(cleanup);

test('pinned messages leave room for the conversation, also above an open keyboard', async () => {
  onTestFinished(() => page.viewport(360, 740));
  await page.viewport(360, 560);
  const body = 'Be at the hall by six, with your card and your phone. '.repeat(9);
  const pinned = readMessages(['1', '2', '3', '4'].map(id => ({id, conversationId: 'group', body})));
  render(<PinnedCard pinned={pinned} />);
  const card = screen.getByRole('button');
  await userEvent.click(card);
  await expect.poll(() => card.scrollHeight).toBeGreaterThan(400);
  expect(card.offsetHeight).toBeLessThan(560 / 2);
  await page.viewport(360, 300);
  await expect.poll(() => card.isConnected).toBe(false);
});
