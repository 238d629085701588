import {cleanup, render} from '@testing-library/react';
import {Text, View} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';

afterEach(cleanup);

const name = (width: number, text: string) => (
  <View style={{width}}>
    <Text adjustsFontSizeToFit minimumFontScale={0.5} numberOfLines={1} style={{fontSize: 20}}>
      {text}
    </Text>
  </View>
);
const sizeOf = (text: string) => Number.parseFloat(getComputedStyle(page.getByText(text).element()).fontSize);

test('a text shrinks until it fits or reaches its smallest size, and grows again when there is more room', async () => {
  const {rerender} = render(name(120, 'Amina'));
  expect(sizeOf('Amina')).toBe(20);
  rerender(name(120, 'Amina Wanjiru'));
  expect(sizeOf('Amina Wanjiru')).toBeLessThan(20);
  expect(sizeOf('Amina Wanjiru')).toBeGreaterThan(10);
  rerender(name(120, 'Amina Wanjiru Kamau-Odhiambo'));
  expect(sizeOf('Amina Wanjiru Kamau-Odhiambo')).toBe(10);
  rerender(name(400, 'Amina Wanjiru Kamau-Odhiambo'));
  await vi.waitFor(() => expect(sizeOf('Amina Wanjiru Kamau-Odhiambo')).toBe(20));
});

test('a text that is too wide by a fraction of a pixel shrinks too', () => {
  render(<Text style={{fontSize: 20, alignSelf: 'flex-start', position: 'absolute'}}>Wanjiru</Text>);
  const {width} = page.getByText('Wanjiru').element().getBoundingClientRect();
  cleanup();
  render(name(width - 0.1, 'Wanjiru'));
  expect(sizeOf('Wanjiru')).toBeLessThan(20);
});
