import {act, cleanup, render, screen, waitFor, within} from '@testing-library/react';
import {type ComponentProps, useState} from 'react';
import {AccessibilityInfo, Text, useWindowDimensions, View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {cdp, page, userEvent} from 'vitest/browser';
import {SHORT_GUARD_MS, watchDoubleTaps} from '../platform/doubleTapGuard';
import {BottomSheet} from './BottomSheet';
import './kit.css';
import {stopClickClock} from './testing';

afterEach(cleanup);

function Page({closedBy}: Pick<ComponentProps<typeof BottomSheet>, 'closedBy'>) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <SafeAreaProvider>
      <button type="button" onClick={() => setIsOpen(true)}>
        Open
      </button>
      <BottomSheet visible={isOpen} title="Help" onClose={() => setIsOpen(false)} closedBy={closedBy} />
    </SafeAreaProvider>
  );
}

const waysToClose = {
  button: () => screen.getByRole('button', {name: 'Close'}).click(),
  beside: () => screen.getByTestId('beside-sheet').click(),
  back: () => history.back(),
};

test.each([
  ['anything', ['button', 'beside', 'back']],
  ['button', ['button', 'back']],
  ['nothing', []],
] as const)('a sheet with closedBy "%s" can be closed by: %s', async (closedBy, closing) => {
  render(<Page closedBy={closedBy} />);
  for (const way of ['beside', 'button', 'back'] as const) {
    const opener = screen.getByRole('button', {name: 'Open'});
    if (!screen.queryByRole('dialog')) await userEvent.click(opener);
    const sheet = await screen.findByRole('dialog', {name: 'Help'});
    await waitFor(() => expect(document.activeElement).toBe(within(sheet).getByRole('heading')));
    expect(opener.closest('[inert]')).not.toBeNull();
    const stepped = new Promise(resolve => window.addEventListener('popstate', resolve, {once: true}));
    waysToClose[way]();
    if (way === 'back') await stepped;
    if ((closing as readonly string[]).includes(way)) {
      await waitFor(() => expect(document.activeElement).toBe(opener));
      expect(screen.queryByRole('dialog')).toBeNull();
    } else {
      expect(screen.getByRole('dialog')).toBe(sheet);
    }
  }
});

test('a screen reader announces the title of a sheet that opens', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  render(<Page />);
  await userEvent.click(screen.getByRole('button', {name: 'Open'}));
  expect(say.mock.calls).toEqual([['Help']]);
});

test('a sheet doesn’t slide up if the member has asked for less motion', async () => {
  const prefer = async (value: string) => {
    await cdp().send('Emulation.setEmulatedMedia', {features: [{name: 'prefers-reduced-motion', value}]});
  };
  onTestFinished(() => prefer(''));
  await prefer('reduce');
  render(<Page />);
  await userEvent.click(screen.getByRole('button', {name: 'Open'}));
  const sheet = (await screen.findByRole('dialog')).querySelector('[data-shape="sheet"]');
  expect(sheet?.getAnimations()).toEqual([]);
});

test('while a sheet fades out, nothing in it takes the focus, and the focus stays where the member has moved it', async () => {
  render(<Page />);
  const opener = screen.getByRole('button', {name: 'Open'});
  await userEvent.click(opener);
  const next = document.body.appendChild(document.createElement('button'));
  const sheet = await screen.findByRole('dialog');
  const close = within(sheet).getByRole('button', {name: 'Close'});
  // On a slow machine, `userEvent.click` could return only after the fade.
  act(() => close.click());
  expect(close.isConnected).toBe(true);
  close.focus();
  expect(document.activeElement).not.toBe(close);
  next.focus();
  await waitFor(() => expect(close.isConnected).toBe(false));
  expect(document.activeElement).toBe(next);
  next.remove();
});

test('a sheet can open a second sheet, and works again when the second one closes', async () => {
  const Sheets = () => {
    const [open, setOpen] = useState('form');
    return (
      <SafeAreaProvider>
        <BottomSheet visible={open !== ''} title="Form" onClose={() => setOpen('')}>
          <button type="button" onClick={() => setOpen('list')}>
            County
          </button>
          <BottomSheet visible={open === 'list'} title="List" onClose={() => setOpen('form')}>
            <button type="button" onClick={() => setOpen('form')}>
              Bomet
            </button>
          </BottomSheet>
        </BottomSheet>
      </SafeAreaProvider>
    );
  };
  render(<Sheets />);
  for (const _ of ['once', 'again']) {
    await userEvent.click(await screen.findByRole('button', {name: 'County'}));
    expect(screen.getByText('County').closest('[inert]')).not.toBeNull();
    await userEvent.click(await screen.findByRole('button', {name: 'Bomet'}));
    await waitFor(() => expect(screen.getByText('County').closest('[inert]')).toBeNull());
  }
});

test('a double tap on the button that opens a sheet leaves it open; a later tap beside the sheet closes it', async () => {
  onTestFinished(watchDoubleTaps());
  render(<Page />);
  const {left, top} = screen.getByRole('button', {name: 'Open'}).getBoundingClientRect();
  const at = {clientX: left + 5, clientY: top + 5};
  const tap = () =>
    document
      .elementFromPoint(at.clientX, at.clientY)!
      .dispatchEvent(new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true}));
  const clock = stopClickClock();
  tap();
  await screen.findByRole('dialog');
  tap();
  await new Promise(resolve => setTimeout(resolve, SHORT_GUARD_MS));
  screen.getByRole('dialog');
  clock.mockRestore();
  tap();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

const Height = () => <Text>{useWindowDimensions().height}</Text>;

test('on most phones a form in a sheet keeps its scroll position while the keyboard opens and closes', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(360, 672);
  render(
    <SafeAreaProvider>
      <BottomSheet visible title="Personal details" onClose={() => {}} top={<Height />}>
        <View style={{height: 1000}} />
        <Text>Ward</Text>
      </BottomSheet>
    </SafeAreaProvider>,
  );
  const ward = await screen.findByText('Ward');
  ward.scrollIntoView();
  for (const height of [422, 672]) {
    await page.viewport(360, height);
    await screen.findByText(height);
  }
  await waitFor(() => expect(ward.getBoundingClientRect().bottom).toBeLessThan(672));
});
