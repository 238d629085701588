import {cleanup, render} from '@testing-library/react';
import {FlatList, RefreshControl, ScrollView, Text, View} from 'react-native';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {page, userEvent} from 'vitest/browser';

const refresh = vi.fn();
beforeEach(() => refresh.mockClear());
afterEach(cleanup);

const rows = Array.from({length: 40}, (_, row) => `Row ${row}`);
const row = (name: string) => (
  <Text key={name} style={{height: 40}}>
    {name}
  </Text>
);
const scroller = (refreshing = false) => (
  <View style={{height: 300}}>
    <ScrollView refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}>
      {rows.map(row)}
    </ScrollView>
  </View>
);
const list = () => (
  <View style={{height: 300}}>
    <FlatList
      data={rows}
      renderItem={({item}) => row(item)}
      refreshControl={<RefreshControl refreshing={false} onRefresh={refresh} />}
    />
  </View>
);

/** Moves a finger from one place to the next and lifts it at the last. */
function swipe(...places: [x: number, y: number][]) {
  const target = page.getByText('Row 0').element();
  const touchAt = ([clientX, clientY]: [number, number]) =>
    new Touch({identifier: 1, target, clientX, clientY});
  const send = (type: string, touches: Touch[]) =>
    target.dispatchEvent(new TouchEvent(type, {bubbles: true, touches}));
  places.forEach((place, step) => {
    send(step ? 'touchmove' : 'touchstart', [touchAt(place)]);
  });
  send('touchend', []);
}

test.each([
  ['scroll view', scroller],
  ['list', list],
])('a %s refreshes when it is pulled down far enough from its top', (_, content) => {
  render(content());
  swipe([50, 10], [52, 60]);
  swipe([50, 10], [160, 30], [160, 200]);
  expect(refresh).not.toHaveBeenCalled();
  swipe([50, 10], [52, 60], [52, 200]);
  expect(refresh).toHaveBeenCalledOnce();

  const {parentElement: top} = page.getByRole('button', {name: 'Refresh'}).element();
  top!.parentElement!.scrollTop = 30;
  swipe([50, 10], [52, 60], [52, 200]);
  expect(refresh).toHaveBeenCalledOnce();
});

test('the keyboard can refresh a list too, but not while it is loading', async () => {
  const {rerender} = render(scroller());
  await userEvent.keyboard('{Tab}{Enter}');
  expect(refresh).toHaveBeenCalledOnce();
  rerender(scroller(true));
  await expect.element(page.getByRole('button', {name: 'Refresh'})).toHaveAttribute('aria-busy', 'true');
  await userEvent.keyboard('{Enter}');
  expect(refresh).toHaveBeenCalledOnce();
});
