import {render} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import '../../ui/kit.css';
import {StepFrame} from './StepFrame';

test('after Enter the next heading takes the focus, without a frame around it', async () => {
  const step = (title: string, current: number) => (
    <SafeAreaProvider>
      <StepFrame
        shown={title}
        steps={['A', 'B']}
        current={current}
        title={title}
        onBack={() => {}}
        footer={null}
      >
        {null}
      </StepFrame>
    </SafeAreaProvider>
  );
  const {rerender} = render(step('Your details', 0));
  await userEvent.keyboard('{Enter}');
  rerender(step('Consent', 1));
  const focused = document.activeElement!;
  expect(focused.textContent).toBe('Consent');
  const {outlineStyle, boxShadow} = getComputedStyle(focused);
  expect([outlineStyle, boxShadow]).toEqual(['none', 'none']);
});
