import {cleanup, render, screen} from '@testing-library/react';
import {Pressable, View} from 'react-native';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {watchArrows} from './arrowKeys';

afterEach(cleanup);

test('arrow keys move through the choices in a circle and skip disabled ones', async () => {
  onTestFinished(watchArrows());
  render(
    <View accessibilityRole="radiogroup">
      {['Baraka', 'Achieng', 'Kiprono'].map(name => (
        <Pressable
          key={name}
          accessibilityRole="radio"
          accessibilityLabel={name}
          disabled={name === 'Achieng'}
        />
      ))}
    </View>,
  );
  screen.getByLabelText('Baraka').focus();
  const focused: (string | null | undefined)[] = [];
  for (const key of ['ArrowDown', 'ArrowRight', 'ArrowUp', 'ArrowLeft']) {
    await userEvent.keyboard(`{${key}}`);
    focused.push(document.activeElement?.ariaLabel);
  }
  expect(focused).toEqual(['Kiprono', 'Baraka', 'Kiprono', 'Baraka']);
});
