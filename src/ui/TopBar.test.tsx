import {cleanup, fireEvent, render, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {OnInkContext} from './OnInkContext';
import {TopBar} from './TopBar';
import {queryAllBySpokenLabel} from './testing';

afterEach(cleanup);

test.each([
  [{unread: 0}, 'Notifications', ''],
  [{unread: 3}, 'Notifications, 3 unread', ''],
  [{unread: 3, badge: true}, 'Notifications, 3 unread', '3'],
  [{unread: 120, badge: true}, 'Notifications, 120 unread', '99+'],
])('a bell with %o says "%s" and shows "%s"', (bell, spoken, shown) => {
  render(<TopBar title="Elections" bell={{onPress: vi.fn(), ...bell}} />);
  expect(screen.getByRole('button', {name: spoken}).textContent).toBe(shown);
});

test.each([
  [false, undefined, 'Step 2 of 6', 'STEP 2 OF 6'],
  [true, undefined, 'Step 2 of 6', '2 of 6'],
  [true, 'front', 'Step 2 of 6, front', 'STEP 2 OF 6 · FRONT'],
])('on ink: %s; a step with the suffix %s says "%s" and shows "%s"', (onInk, suffix, spoken, shown) => {
  render(
    <OnInkContext value={onInk}>
      <TopBar title="ID card" step={{current: 2, total: 6, suffix}} />
    </OnInkContext>,
  );
  expect(queryAllBySpokenLabel(spoken)[0]!.parentElement!.textContent).toBe(shown);
});

test('the back button takes the place of another leading element', () => {
  const goBack = vi.fn();
  render(<TopBar title="Receipt" leading={<p>Logo</p>} onBack={goBack} />);
  fireEvent.click(screen.getByRole('button', {name: 'Back'}));
  expect(goBack).toHaveBeenCalledOnce();
  expect(screen.queryByText('Logo')).toBeNull();
});
