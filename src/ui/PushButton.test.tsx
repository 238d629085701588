import {cleanup, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {Alert, Pressable, Text, View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, beforeAll, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {SHORT_GUARD_MS, watchDoubleTaps} from '../platform/doubleTapGuard';
import {FlushBeforePress} from '../platform/FlushBeforePress';
import {BottomSheet} from './BottomSheet';
import {Button} from './Button';
import {stopClickClock} from './testing';

beforeAll(() => watchDoubleTaps());
afterEach(cleanup);

const STAGES = ['Release provisional results', 'Certify', 'Certified'];

/** An officer's page: each press leads to the next stage, whose button is in the same place. */
function Results({busyMs = 0, remade = false}) {
  const [stage, setStage] = useState(0);
  const [busy, setBusy] = useState(false);
  const goOn = () => {
    setBusy(true);
    setTimeout(() => {
      setStage(stage + 1);
      setBusy(false);
    }, busyMs);
  };
  return (
    <View style={{height: 400, justifyContent: 'space-between'}}>
      <FlushBeforePress />
      <Button title={stage ? 'Withdraw' : 'Help'} onPress={() => setStage(0)} />
      <Button key={remade ? stage : 0} title={STAGES[stage]!} loading={busy} onPress={goOn} />
    </View>
  );
}

const button = (name: string) => screen.findByRole('button', {name});
/** Waits until the button takes presses. */
const press = async (name: string) => userEvent.click(await button(name));
/** Taps at once, even if the button doesn't take presses yet. */
function tap(element: Element, {left, top} = element.getBoundingClientRect()) {
  const at = {clientX: left + 20, clientY: top + 20, detail: 1};
  element.dispatchEvent(new MouseEvent('click', {...at, bubbles: true, cancelable: true}));
}

test.each([
  ['the button gets another name', {}],
  ['another button comes in its place', {remade: true}],
  ['the next stage comes late', {busyMs: 1500}],
])('a second tap does nothing when %s', async (_, page) => {
  render(<Results {...page} />);
  const clock = stopClickClock();
  await press('Release provisional results');
  const certify = await button('Certify');
  tap(certify);
  // React would show right after the click that the button is busy.
  await null;
  expect(certify.ariaBusy).not.toBe('true');
  clock.mockRestore();

  // A member who has read the new title presses again.
  await press('Certify');
  await button('Certified');
});

test('a double tap presses nothing that slides past under the finger; a tap beside that place counts', async () => {
  function Report() {
    const [isOpen, setIsOpen] = useState(false);
    const [sent, setSent] = useState(0);
    const risesBy = 300;
    return (
      <View style={{height: 400}}>
        <FlushBeforePress />
        <Button title="Report" onPress={() => setIsOpen(true)} />
        <Text>{`Sent: ${sent}`}</Text>
        {isOpen && (
          <View
            style={{position: 'absolute', inset: 0, top: risesBy, transform: `translateY(-${risesBy}px)`}}
          >
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Spam"
              onPress={() => setSent(count => count + 1)}
            >
              <Text>Spam, or somebody who sells</Text>
            </Pressable>
          </View>
        )}
      </View>
    );
  }
  render(<Report />);
  const clock = stopClickClock();
  const report = (await button('Report')).getBoundingClientRect();
  tap(await button('Report'));
  const spam = await button('Spam');
  tap(spam, report);
  tap(spam, new DOMRect(report.left + 100, report.top));
  await screen.findByText('Sent: 1');
  await new Promise(resolve => setTimeout(resolve, SHORT_GUARD_MS));
  screen.getByText('Sent: 1');
  clock.mockRestore();
  await press('Spam');
  await screen.findByText('Sent: 2');
});

test.each(['sheet', 'message'])(
  'a double tap on the button that closes a %s presses nothing below it',
  async above => {
    function Ballot() {
      const [isOpen, setIsOpen] = useState(above === 'sheet');
      const [cast, setCast] = useState(0);
      const close = () => setIsOpen(false);
      return (
        <SafeAreaProvider style={{position: 'absolute', inset: 0}}>
          <Button
            title={`Cast: ${cast}`}
            style={{position: 'absolute', inset: 0}}
            onPress={() => setCast(cast + 1)}
          />
          <BottomSheet
            visible={isOpen}
            title="Candidate"
            onClose={close}
            footer={<Button title="Done" onPress={close} />}
          />
        </SafeAreaProvider>
      );
    }
    render(<Ballot />);
    if (above === 'message') Alert.alert('Your choices are kept', undefined, [{text: 'Done'}]);
    let first = new DOMRect();
    const note = ({x, y}: MouseEvent) => (first = new DOMRect(x - 20, y - 20));
    window.addEventListener('click', note, {once: true, capture: true});
    const clock = stopClickClock();
    await press('Done');
    const there = () => document.elementFromPoint(first.x + 20, first.y + 20)!;
    await expect.poll(() => there().closest('button')?.textContent, {interval: 10}).toBe('Cast: 0');
    tap(there(), first);
    clock.mockRestore();

    await press('Cast: 0');
    await button('Cast: 1');
  },
);

test('a button stays disabled for as long as it is busy, also after a message above it has closed', async () => {
  function Report() {
    const [isSending, setIsSending] = useState(false);
    const ask = () => Alert.alert('Send it?', undefined, [{text: 'Yes', onPress: () => setIsSending(true)}]);
    return <Button title="Send" loading={isSending} style={{position: 'absolute', inset: 0}} onPress={ask} />;
  }
  render(<Report />);
  await press('Send');
  await press('Yes');
  await new Promise(resolve => setTimeout(resolve, 2 * SHORT_GUARD_MS));
  expect((await button('Send')).getAttribute('aria-disabled')).toBe('true');
});

test('after a message is closed by a key, the button that gets the focus back isn’t marked as disabled', async () => {
  const ask = () => Alert.alert('You have the latest version');
  render(<Button title="Check" style={{position: 'absolute', inset: 0}} onPress={ask} />);
  await press('Check');
  const okay = await button('OK');
  await expect.poll(() => okay.getAttribute('aria-disabled'), {timeout: 3000}).toBeNull();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => okay.isConnected).toBe(false);
  expect(document.activeElement?.textContent).toBe('Check');
  expect(document.activeElement?.getAttribute('aria-disabled')).toBeNull();
});

test('a press on another button counts at once, and so does a repeated press on the same button', async () => {
  let presses = 0;
  render(<Results />);
  await press('Release provisional results');
  tap(await button('Withdraw'));
  await button('Release provisional results');
  cleanup();

  render(<Button title="One more" onPress={() => presses++} />);
  await press('One more');
  const more = await button('One more');
  tap(more);
  tap(more);
  expect(presses).toBe(3);
});

test('after a press anywhere else, the new button takes presses at once', async () => {
  const {container} = render(<Results />);
  await press('Release provisional results');
  const certify = await button('Certify');
  // Close to the new button, but not on it.
  const {left, top} = certify.getBoundingClientRect();
  tap(container.firstElementChild!, new DOMRect(left, top - 30));
  tap(certify);
  await button('Certified');
});

test('a second press by keyboard is ignored like a second tap', async () => {
  render(<Results />);
  await press('Help');
  (await button('Release provisional results')).focus();
  const clock = stopClickClock();
  await userEvent.keyboard('{Enter}');
  (await button('Certify')).click();
  clock.mockRestore();
  await press('Certify');
  await button('Certified');
});

test('a button that is busy or disabled keeps the focus and ignores presses', async () => {
  let sent = 0;
  function Report() {
    const [state, setState] = useState({loading: false, disabled: false});
    const send = () => {
      sent += 1;
      setState({loading: true, disabled: false});
      setTimeout(() => setState({loading: false, disabled: true}), 100);
    };
    return <Button title="Send" onPress={send} {...state} />;
  }
  render(<Report />);
  const send = await button('Send');
  send.focus();
  await userEvent.keyboard('{Enter}{Enter}');
  await expect.poll(() => send.getAttribute('aria-busy')).not.toBe('true');
  await userEvent.keyboard('{Enter}');
  expect([sent, send.getAttribute('aria-disabled'), document.activeElement]).toEqual([1, 'true', send]);
});
