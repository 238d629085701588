import {act, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {expect, onTestFinished, test} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';
import {Button} from '../../ui';
import '../../ui/kit.css';
import {stopClickClock} from '../../ui/testing';
import {ConsentPurposes} from '../consent/ConsentPurposes';
import {StepFrame} from './StepFrame';

test('after Enter the next heading gets the focus, without a ring around it', async () => {
  const step = (title: string, current: number) => (
    <SafeAreaProvider>
      <StepFrame
        page={title}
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

function LongStepThenConsent() {
  const [step, setStep] = useState(0);
  const [ticked, setTicked] = useState<string[]>([]);
  return (
    <SafeAreaProvider style={{position: 'absolute', inset: 0}}>
      <StepFrame
        page={`${step}`}
        steps={['A', 'B']}
        current={step}
        title="Step"
        onBack={() => {}}
        footer={
          <View style={{height: 500}}>
            <Button title="Continue" onPress={() => setStep(1)} />
          </View>
        }
      >
        {step ? <ConsentPurposes ticked={ticked} onChange={setTicked} /> : <View style={{height: 2000}} />}
      </StepFrame>
    </SafeAreaProvider>
  );
}

test('a double tap on "Continue" below a long step ticks no purpose on the next step', async () => {
  onTestFinished(watchDoubleTaps());
  // At this height the middle of the page is in the middle of a checkbox, whatever the font.
  await page.viewport(414, 1000);
  render(<LongStepThenConsent />);
  const button = screen.getByRole('button', {name: 'Continue'});
  button.scrollIntoView({block: 'center'});
  const {left, top} = button.getBoundingClientRect();
  const at = {clientX: left + 20, clientY: top + 20};
  const tap = () =>
    act(async () => {
      const click = new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true});
      document.elementFromPoint(at.clientX, at.clientY)!.dispatchEvent(click);
    });
  stopClickClock();
  await tap();
  expect(document.elementFromPoint(at.clientX, at.clientY)!.closest('[role=checkbox]')).not.toBeNull();
  await tap();
  expect(screen.queryByRole('checkbox', {checked: true})).toBeNull();
});
