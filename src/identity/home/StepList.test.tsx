import {render} from '@testing-library/react';
import {View} from 'react-native';
import {expect, test, vi} from 'vitest';
import type {IdentityStatus} from './identityStatus';
import {StepList} from './StepList';

const status = {summary: {rows: []}} as unknown as IdentityStatus;

test('the steps ignore presses just after they have moved far, but not after a slight move', async () => {
  const below = (height: number) => (
    <View>
      <View style={{height}} />
      <StepList status={status} user={null} expandedStep={null} waitingStep={null} onPress={vi.fn()} />
    </View>
  );
  const {container, rerender} = render(below(100));
  const takesPresses = () => {
    const steps = container.firstElementChild!.lastElementChild!;
    return getComputedStyle(steps).pointerEvents !== 'none';
  };
  // The browser draws the steps once before they move.
  await new Promise(requestAnimationFrame);
  rerender(below(110));
  expect(takesPresses()).toBe(true);
  rerender(below(200));
  expect(takesPresses()).toBe(false);
});
