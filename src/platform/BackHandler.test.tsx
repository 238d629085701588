import {cleanup, fireEvent, render} from '@testing-library/react';
import {BackHandler, Modal} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';

afterEach(cleanup);

/** Listens in an app that has been touched: the back step leaves one that hasn't. */
function listen(listener: () => boolean) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  fireEvent.click(document.body);
  return subscription;
}

/** A step of the browser's own back button. */
async function stepBack(entries = 1) {
  const moved = new Promise(resolve => addEventListener('popstate', resolve, {once: true}));
  history.go(-entries);
  await moved;
}

test('the newest listener that deals with the step is the last to be asked', async () => {
  const asked: string[] = [];
  const ask = (name: string, deals: boolean) =>
    listen(() => {
      asked.push(name);
      return deals;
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

test('steps that each take several entries, as in Firefox, stay in the app', async () => {
  const goBack = vi.fn(() => true);
  const listening = listen(goBack);
  for (let step = 0; step < 12; step++) await stepBack(2);
  expect(goBack).toHaveBeenCalledTimes(12);
  listening.remove();
});

test('the keys of a back step put nothing in its way, and those that press do', async () => {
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

test('an open modal is closed first', async () => {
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
