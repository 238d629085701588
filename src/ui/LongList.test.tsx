import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {createRef} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {Button} from './Button';
import {LongList, type LongListHandle} from './LongList';
import {Screen} from './Screen';
import {Txt} from './Txt';
import {untilDrawn} from './testing';

afterEach(cleanup);

const numbers = (from: number, to: number) =>
  Array.from({length: to - from}, (_, place) => `${from + place}`);

function openPage(rows: string[], fromEnd = false) {
  const list = createRef<LongListHandle>();
  const endInView: boolean[] = [];
  const page = (shown: string[], isClosed = false) => (
    <SafeAreaProvider style={{height: 500, width: 360}}>
      <Screen header={<Txt>Members</Txt>} footer={<Txt>{isClosed ? 'Closed' : 'Write\nhere\n!'}</Txt>}>
        <Txt>Above the list</Txt>
        {isClosed && <Txt>Nobody writes here any more</Txt>}
        <LongList
          ref={list}
          rows={shown}
          keyOf={row => row}
          draw={row => <Button title={`Row ${row}`} style={{height: 60 + (Number(row) % 3) * 20}} />}
          fromEnd={fromEnd}
          onEndInView={isInView => endInView.push(isInView)}
        />
      </Screen>
    </SafeAreaProvider>
  );
  const {rerender} = render(page(rows));
  return {
    list: list.current!,
    endInView,
    show: (shown: string[], isClosed?: boolean) => rerender(page(shown, isClosed)),
  };
}

const row = (number: number) => screen.findByRole('button', {name: `Row ${number}`});
const isSeen = (element: Element) => {
  const {top, bottom} = element.getBoundingClientRect();
  return top >= 0 && bottom <= 500;
};

test('a list of thousands of rows renders only a few, and each tells screen readers its position', async () => {
  const {list, endInView} = openPage(numbers(0, 3000));
  const first = await row(0);
  expect(first.closest('[role=listitem]')!.getAttribute('aria-setsize')).toBe('3000');
  expect(screen.getAllByRole('listitem').length).toBeLessThan(30);
  await waitFor(() => expect(endInView).toEqual([false]));
  list.scrollToEnd();
  await waitFor(async () => expect(isSeen(await row(2999))).toBe(true));
  await waitFor(() => expect(endInView).toEqual([false, true]));
});

test('a row can be pressed while the list still scrolls', async () => {
  openPage(numbers(0, 3000));
  const button = await row(5);
  button.scrollIntoView();
  // The list notices the scrolling only in the next frame.
  for (let frame = 0; frame < 5; frame++) {
    await new Promise(requestAnimationFrame);
    expect(getComputedStyle(button).pointerEvents).toBe('auto');
  }
});

test('a page stays at its top when a search is cleared and its list has all rows again', async () => {
  const {show} = openPage(numbers(50, 60));
  await row(50);
  show(numbers(0, 100));
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(isSeen(await row(0))).toBe(true);
});

test('Tab moves from row to row, and the focused row stays when it is scrolled away', async () => {
  const {list} = openPage(numbers(0, 3000));
  (await row(0)).focus();
  for (let step = 1; step <= 20; step += 1) {
    await row(step);
    await userEvent.keyboard('{Tab}');
    await waitFor(async () => expect(document.activeElement).toBe(await row(step)));
  }
  list.scrollToEnd();
  await row(2999);
  expect(document.activeElement).toBe(await row(20));
});

test('a chat opens at its end, scrolls to new messages, and doesn’t move when earlier ones are added', async () => {
  const {list, endInView, show} = openPage(numbers(1000, 1100), true);
  await waitFor(async () => expect(isSeen(await row(1099))).toBe(true));
  const more = numbers(1000, 1103);
  show(more);
  await waitFor(async () => expect(isSeen(await row(1102))).toBe(true));
  show(more, true);
  const footer = (await screen.findByText('Closed')).getBoundingClientRect();
  await waitFor(async () => {
    expect((await row(1102)).getBoundingClientRect().bottom).toBeLessThan(footer.top - 20);
  });

  list.scrollToRow(0);
  const read = await row(1001);
  await waitFor(() => expect(isSeen(read)).toBe(true));
  await waitFor(() => expect(endInView.at(-1)).toBe(false));
  const {top} = read.getBoundingClientRect();
  show(numbers(950, 1103));
  await row(999);
  await waitFor(async () =>
    expect(Math.abs((await row(1001)).getBoundingClientRect().top - top)).toBeLessThan(2),
  );
});

test('a chat stays at its end while the message field grows, stops following when the member scrolls up, and follows again from its end', async () => {
  const {list, show} = openPage(numbers(0, 100), true);
  const isInView = async (number: number) => {
    const footer = screen.getByText(/^(Closed|Write)/).getBoundingClientRect();
    return (await row(number)).getBoundingClientRect().bottom < footer.top;
  };
  await waitFor(async () => expect(await isInView(99)).toBe(true));
  show(numbers(0, 100), true);
  show(numbers(0, 100));
  await waitFor(async () => expect(await isInView(99)).toBe(true));
  show(numbers(0, 101));
  await waitFor(async () => expect(await isInView(100)).toBe(true));

  let scroller = (await row(100)).parentElement!;
  while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) scroller = scroller.parentElement!;
  const aMoment = async () => {
    await new Promise(resolve => setTimeout(resolve, 200));
    await untilDrawn();
  };
  await aMoment();
  const end = scroller.scrollTop;
  scroller.dispatchEvent(new WheelEvent('wheel'));
  scroller.scrollTop -= 400;
  await aMoment();
  show(numbers(0, 102));
  await aMoment();
  expect(scroller.scrollTop).toBeLessThan(end - 200);

  // When the member sends a message, the page scrolls to the end before her message is in the list.
  list.scrollToEnd();
  show(numbers(0, 103));
  await waitFor(async () => expect(await isInView(102)).toBe(true));
  show(numbers(0, 104));
  await waitFor(async () => expect(await isInView(103)).toBe(true));
});
