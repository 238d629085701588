import {cleanup, fireEvent, render} from '@testing-library/react';
import {BackHandler, Modal} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';

afterEach(cleanup);

/** Adds a listener and clicks on the page: without a click, the back step would leave the app. */
function listen(listener: () => boolean) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  fireEvent.click(document.body);
  return subscription;
}

/** Steps back like the browser's back button. In Firefox, one step may pass several entries. */
async function stepBack(entries = 1) {
  const moved = new Promise(resolve => addEventListener('popstate', resolve, {once: true}));
  history.go(-entries);
  await moved;
}

test('a back step asks the newest listener first and stops at the one that handles it', async () => {
  const asked: string[] = [];
  const ask = (name: string, handles: boolean) =>
    listen(() => {
      asked.push(name);
      return handles;
    });
  const subscriptions = [ask('stack', true), ask('form', true), ask('note', false)];
  const {href} = location;
  await stepBack();
  expect(asked).toEqual(['note', 'form']);
  subscriptions[1]!.remove();
  await stepBack();
  expect(asked).toEqual(['note', 'form', 'note', 'stack']);
  expect(location.href).toBe(href);
  for (const subscription of subscriptions) subscription.remove();
});

test('back steps that pass several history entries at once, as in Firefox, stay in the app', async () => {
  const goBack = vi.fn(() => true);
  const listening = listen(goBack);
  for (let step = 0; step < 12; step++) await stepBack(2);
  expect(goBack).toHaveBeenCalledTimes(12);
  listening.remove();
});

test('Enter and the space bar add guard entries, the keys of the back step don’t', async () => {
  const listening = listen(() => true);
  await stepBack();
  const {state} = history;
  fireEvent.keyDown(document.body, {key: 'Alt', altKey: true});
  expect(history.state).toEqual(state);
  for (const key of ['Enter', ' ']) {
    fireEvent.keyDown(document.body, {key});
    expect(history.state).not.toEqual(state);
    await stepBack();
  }
  listening.remove();
});

test('the back step closes an open modal first', async () => {
  const [stack, close] = [vi.fn(() => true), vi.fn()];
  const listening = listen(stack);
  const {rerender} = render(<Modal onRequestClose={close} />);
  await stepBack();
  expect([close, stack].map(called => called.mock.calls.length)).toEqual([1, 0]);
  rerender(<Modal visible={false} onRequestClose={close} />);
  await stepBack();
  expect([close, stack].map(called => called.mock.calls.length)).toEqual([1, 1]);
  listening.remove();
});
