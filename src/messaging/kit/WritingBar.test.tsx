import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {page} from 'vitest/browser';
import {WritingBar} from './WritingBar';

afterEach(cleanup);

test('the field takes the focus when a message is chosen to answer, not when an unsent answer returns', () => {
  const bar = (value: string, answered: string | null) => (
    <WritingBar
      value={value}
      onChange={() => {}}
      onSend={() => {}}
      canSend
      busy={false}
      error={null}
      placeholder="Write a message…"
      label="Message Esther"
      replyTo={answered === null ? null : {id: answered, name: 'Esther', text: answered}}
    />
  );
  const {rerender} = render(bar('', null));
  rerender(bar('Sawa', 'Saa nane?'));
  expect(document.activeElement).toBe(document.body);
  rerender(bar('Sawa', 'Wapi?'));
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
});

test('on an enlarged page, an error and a quote above the field leave it most of the space', async () => {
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
