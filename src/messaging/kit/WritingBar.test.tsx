import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {page} from 'vitest/browser';
import {WritingBar} from './WritingBar';

afterEach(cleanup);

test('whatever is said above the field leaves it most of an enlarged page', async () => {
  onTestFinished(() => page.viewport(360, 740));
  await page.viewport(180, 280);
  render(
    <WritingBar
      value="Sawa"
      onChange={() => {}}
      onSend={() => {}}
      canSend
      busy={false}
      error="No answer came, so it may have been sent. Send it again without any change and it arrives only once. If anything was changed or added, first look whether it has arrived."
      placeholder="Write a message…"
      label="Message Esther"
      onAttach={() => {}}
      replyTo={{id: '1', name: 'Grace Atieno Owuor', text: 'There is always tea.'}}
    />,
  );
  const field = screen.getByRole('textbox');
  await expect.poll(() => field.getBoundingClientRect().top).toBeLessThan(280 * 0.4);
});
