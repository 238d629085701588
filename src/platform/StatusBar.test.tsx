import {cleanup, render} from '@testing-library/react';
import {StatusBar} from 'react-native';
import {afterEach, expect, test} from 'vitest';

afterEach(cleanup);

test('the newest screen colours the status bar, and the one below takes it back afterwards', () => {
  const theme = document.head.appendChild(document.createElement('meta'));
  theme.name = 'theme-color';
  const below = render(<StatusBar backgroundColor="#101820" />);
  const above = render(<StatusBar backgroundColor="#f4f6f9" />);
  expect(theme.content).toBe('#f4f6f9');
  below.rerender(<StatusBar backgroundColor="#05080b" />);
  expect(theme.content).toBe('#f4f6f9');
  above.unmount();
  expect(theme.content).toBe('#05080b');
  theme.remove();
});
