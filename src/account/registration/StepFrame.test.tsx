import {render} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import '../../ui/kit.css';
import {StepFrame} from './StepFrame';

test('after Enter the next heading takes the focus, without a frame around it', async () => {
  await userEvent.keyboard('{Enter}');
  render(
    <SafeAreaProvider>
      <StepFrame
        shown="consent"
        steps={['A', 'B']}
        current={1}
        title="Consent"
        onBack={() => {}}
        footer={null}
      >
        {null}
      </StepFrame>
    </SafeAreaProvider>,
  );
  const focused = document.activeElement!;
  expect(focused.textContent).toBe('Consent');
  const {outlineStyle, boxShadow} = getComputedStyle(focused);
  expect([outlineStyle, boxShadow]).toEqual(['none', 'none']);
});
