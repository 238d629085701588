import {render, screen} from '@testing-library/react';
import {useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test, vi} from 'vitest';
import {cdp, page, userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, hears, openApp, press, says} from '../../app/testing';
import {tr, useLangStore} from '../../i18n';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';
import {FlushBeforePress} from '../../platform/FlushBeforePress';
import {stopClickClock} from '../../ui/testing';
import {StepFrame} from '../registration/StepFrame';
import {PinPad} from './PinPad';

afterEach(async () => {
  useLangStore.getState().setLang('en', {fromProfile: true});
  await page.viewport(414, 896);
});

/** Returns how many of these are fully in view: the heading, the dots and some of the keys. */
const partsInView = (heading: string) => {
  const parts = [
    screen.getAllByText(heading).at(-1)!,
    screen.getByRole('img', {name: /^PIN, /}),
    ...['1', '3', '0'].map(name => screen.getByRole('button', {name})),
    screen.getByRole('button', {name: /^(Delete|Futa)$/}),
  ];
  return parts.filter(part => {
    const {left, right, top, bottom} = part.getBoundingClientRect();
    const isCovered = [top + 2, bottom - 2].some(
      y => !part.contains(document.elementFromPoint((left + right) / 2, y)),
    );
    return !isCovered;
  }).length;
};
const ALL_PARTS = 6;

const SHORT_PHONES = [
  [360, 560],
  [360, 512],
  [320, 568],
  [360, 640],
] as const;

test.each(SHORT_PHONES)(
  'on %s × %s points a member sees which PIN is asked for, and every key',
  async (...size) => {
    await page.viewport(...size);
    const server = practice();
    await server.signInAs('amina');
    openApp();
    await press('tab', 'Profile');
    await press('button', /^Change PIN/);
    await says('Your current PIN');
    await expect.poll(() => partsInView('Your current PIN')).toBe(ALL_PARTS);
    await userEvent.keyboard('2638{Enter}1234');
    await says(/^Too easy to guess/);
    await expect.poll(() => partsInView('Choose a new PIN')).toBe(ALL_PARTS);
  },
);

test.each(SHORT_PHONES)(
  'a member who has forgotten her PIN sees the heading and every key on %s × %s points',
  async (...size) => {
    await page.viewport(...size);
    const {world} = practice();
    openApp();
    await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
    await press('link', 'Forgot PIN?');
    await press('button', 'Text me a code');
    await userEvent.type(await field('Six-digit code'), `${world.codes[0]!.code}{Enter}`);
    await says('Choose a new PIN');
    await expect.poll(() => partsInView('Choose a new PIN')).toBe(ALL_PARTS);
  },
);

test.each(SHORT_PHONES)('a new member sees the heading and every key on %s × %s points', async (...size) => {
  await page.viewport(...size);
  useLangStore.getState().setLang('sw', {fromProfile: true});
  function Registration() {
    const [pin, setPin] = useState('');
    return (
      <SafeAreaProvider style={{position: 'absolute', inset: 0}}>
        <StepFrame
          page="pinAgain"
          steps={['SHIRIKA', 'KITAMBULISHO', 'MAELEZO', 'IDHINI', 'AKAUNTI', 'HAKIKI']}
          current={4}
          title="Andika PIN yako tena"
          body="Ili kuhakikisha ni sahihi."
          onBack={() => {}}
          footer={<div style={{height: 200}} />}
        >
          <PinPad value={pin} onChange={setPin} hint="PIN ileile tena." />
        </StepFrame>
      </SafeAreaProvider>
    );
  }
  render(<Registration />);
  await expect.poll(() => partsInView('Andika PIN yako tena')).toBe(ALL_PARTS);
});

const announced = () =>
  [...document.querySelectorAll('[aria-live]')].map(({textContent}) => textContent).join(' ');

test('after a tap on a number, a screen reader reads how many are typed, but not which', async () => {
  render(<PinPad value="2" onChange={() => {}} />);
  await press('button', '7');
  await hears('2 of 6');
  expect(announced()).not.toContain('7');
});

test('a screen reader reads the error of a pad that appears with one', async () => {
  render(<PinPad value="" onChange={() => {}} error="Your current PIN is not right." />);
  await expect.poll(announced).toContain('Your current PIN is not right.');
});

const topOf = (name: string) => screen.getByRole('button', {name}).getBoundingClientRect().top;

test('the keys don’t move when the first typed number removes a long error', async () => {
  await page.viewport(320, 568);
  useLangStore.getState().setLang('sw', {fromProfile: true});
  const pad = (value: string, error: string | null) => (
    <PinPad value={value} onChange={() => {}} error={error} />
  );
  const {rerender} = render(pad('', tr('pin.login.wrong')));
  const top = topOf('5');
  rerender(pad('2', null));
  expect(topOf('5')).toBe(top);
});

test('a double tap on the button that opens the pad types no number', async () => {
  const stopWatching = watchDoubleTaps();
  await page.viewport(360, 740);
  practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001');
  const {left, top} = screen.getByRole('button', {name: 'Continue'}).getBoundingClientRect();
  const at = {clientX: left + 160, clientY: top + 30};
  const tap = () => {
    const click = new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true});
    document.elementFromPoint(at.clientX, at.clientY)!.dispatchEvent(click);
  };
  stopClickClock();
  tap();
  // React renders the pad right after the click, before the next event.
  await new Promise(resolve => setTimeout(resolve));
  expect(document.elementFromPoint(at.clientX, at.clientY)!.textContent).toMatch(/^\d$/);
  tap();
  stopWatching();
  await says('Enter your PIN');
  expect(screen.getByRole('img', {name: /^PIN, /}).ariaLabel).toBe('PIN, 0 of 6 numbers typed');
});

test('an enlarged page keeps the keys in three columns', async () => {
  await page.viewport(180, 370);
  render(<PinPad value="" onChange={() => {}} />);
  expect(topOf('3')).toBe(topOf('1'));
});

test('two thumbs type every number, in the order in which they touched the keys', async () => {
  function Pad() {
    const [pin, setPin] = useState('');
    return (
      <>
        <FlushBeforePress />
        <PinPad value={pin} onChange={setPin} />
        <p>{`PIN ${pin}`}</p>
      </>
    );
  }
  render(<Pad />, {wrapper: SafeAreaProvider});
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / window.innerWidth;
  const fingerOn = (name: string, id: number) => {
    const {x, y} = screen.getByRole('button', {name}).getBoundingClientRect();
    return {x: frame.x + (x + 9) * scale, y: frame.y + (y + 9) * scale, id};
  };
  const touch = (type: string, ...touchPoints: unknown[]) =>
    cdp().send('Input.dispatchTouchEvent', {type, touchPoints} as never);
  const [two, six, three] = [fingerOn('2', 0), fingerOn('6', 1), fingerOn('3', 0)];
  // The thumb that touches last is lifted first.
  await touch('touchStart', two);
  await touch('touchStart', two, six);
  await touch('touchEnd', six);
  await touch('touchEnd');
  // The first thumb touches its next key before the other one is lifted.
  await touch('touchStart', two);
  await touch('touchStart', two, six);
  await touch('touchEnd', two);
  await touch('touchStart', three);
  await touch('touchEnd');
  await screen.findByText('PIN 26263');
  // The thumb that holds the phone rests beside the keys.
  const resting = {...two, y: two.y - 30 * scale};
  await touch('touchStart', resting);
  await touch('touchStart', resting, six);
  await touch('touchEnd', six);
  await screen.findByText('PIN 262636');
  await touch('touchEnd');
  // After two seconds, a thumb on the edge of a key can only be resting, too.
  await userEvent.keyboard('{Backspace}{Backspace}');
  await touch('touchStart', two);
  const {now} = performance;
  vi.spyOn(performance, 'now').mockImplementation(() => now.call(performance) + 2000);
  await touch('touchStart', two, six);
  await touch('touchEnd', six);
  await screen.findByText('PIN 26266');
  await touch('touchEnd');
  await touch('touchStart', three);
  await touch('touchEnd');
  await screen.findByText('PIN 262663');
});
