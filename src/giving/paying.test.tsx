import {NavigationContext} from '@react-navigation/native';
import {act, cleanup, renderHook} from '@testing-library/react';
import {Alert} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {happens, keepInMemory, oneOf, seedChance} from '../app/badConnection';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useAuthStore} from '../core/session/session';
import {readProfile} from '../core/session/UserProfile';
import {readMyGifts} from './gifts';
import {restoreGift, useGift} from './giftUnderWay';
import type {ChosenGift} from './paying';
import {usePayment} from './usePayment';

/** How many members the test simulates. Random numbers and time are faked, so that every run is the same. */
const GIVERS = Number(import.meta.env.VITE_VOTERS ?? 300);

afterEach(() => {
  cleanup();
  useAuthStore.getState().logout();
});

const wait = (seconds: number) => new Promise(resolve => setTimeout(resolve, seconds * 1000));

/** Returns a gift that the member wants to make. She tries until it is paid, or until she wants another one. */
const newWish = () => ({
  gift: {
    appealId: 'roof',
    appealTitle: 'Roof',
    amountKes: oneOf(200, 500),
    phone: oneOf('254700000001', '254700000002'),
    monthly: happens(0.3),
    dayOfMonth: 5,
    demo: false,
  } satisfies ChosenGift,
  /** How often she has agreed to another prompt. */
  extraPrompts: 0,
  keys: new Set<string>(),
});

const textOf = ({amountKes, phone, monthly}: ChosenGift) =>
  `KES ${amountKes} from ${phone}${monthly ? ' every month' : ''}`;

/** Fakes the server and M-Pesa, on a bad connection. */
function fakeServer(logEvent: (event: string) => void, onGive: (key: string) => void) {
  const prompts: {id: string; key: string; gift: string; status: string}[] = [];
  const server = {prompts, underWay: 0, appStarts: 0};

  function give(wish: ChosenGift, key: string) {
    let prompt = prompts.find(known => known.key === key);
    if (!prompt) {
      prompt = {id: `gift-${prompts.length + 1}`, key, gift: textOf(wish), status: 'PENDING'};
      prompts.push(prompt);
      logEvent(`the server sends a prompt for ${prompt.gift}`);
    }
    return {contributionId: prompt.id};
  }

  async function answer(path: string, body: unknown, key = '') {
    const isGift = path.endsWith('/give');
    if (isGift) onGive(key);
    // The app stops waiting after 30 seconds for a gift, and after 15 for other requests. The server may still get them.
    await wait(isGift ? oneOf(0, 1, 5, 33, 40) : oneOf(0, 0, 1, 4, 17));
    if (happens(0.1)) throw unreachableError();
    // A 403 for the list of gifts would mean that the server never gives it to her.
    if (happens(0.15)) throw new ApiError('No', oneOf(400, isGift ? 403 : 500, 422, 429, 503));
    const response = isGift ? give(body as ChosenGift, key) : {...prompts.find(({id}) => path.endsWith(id))};
    if (happens(0.2)) throw unreachableError();
    return {...response, items: prompts.map(prompt => ({...prompt}))};
  }

  vi.spyOn(apiClient, 'request').mockImplementation((_method, path, body, _url, headers, ms = 15_000) => {
    const givenUp = wait(ms / 1000).then(() => {
      throw new ApiError('Too late', 0, 'timeout');
    });
    server.underWay += 1;
    const answered = answer(path, body, headers?.['Idempotency-Key']).finally(() => {
      server.underWay -= 1;
    });
    // After a restart, the app doesn't receive the responses to its earlier requests.
    const start = server.appStarts;
    const never = new Promise<void>(() => {});
    return Promise.race([answered, givenUp]).finally(() => (start === server.appStarts ? undefined : never));
  });
  return server;
}

async function simulateGiver(seed: number) {
  seedChance(seed);
  vi.useFakeTimers({now: 0});
  keepInMemory();
  const log = [`Giver ${seed}`];
  const logEvent = (event: string) => log.push(`${Math.round(Date.now() / 1000)} s: ${event}`);
  const expectNo = (fault: string | null) => expect(fault, [...log, fault].join('\n')).toBeNull();

  let wish = newWish();
  const server = fakeServer(logEvent, key => wish.keys.add(key));
  let answerQuestion: (() => void) | null = null;
  vi.spyOn(Alert, 'alert').mockImplementation((_title, _text, buttons) => {
    answerQuestion = () => {
      const more = happens(0.5) ? 1 : 0;
      logEvent(`she wants ${more ? 'another' : 'no other'} prompt`);
      wish.extraPrompts += more;
      buttons![more]!.onPress?.();
    };
  });

  const navigation = {isFocused: () => true, addListener: () => () => {}} as never;
  const open = () =>
    renderHook(() => usePayment(async () => readMyGifts(await apiClient.fundraisingGifts())), {
      wrapper: ({children}) => <NavigationContext value={navigation}>{children}</NavigationContext>,
    });
  const signIn = () => useAuthStore.getState().login(readProfile({id: 'amina'})!, 'token', 'token');
  signIn();
  let page = open();

  /** Returns what is wrong with the page or the prompts, or null. */
  function whatIsUntrue() {
    const {phase, gift} = page.result.current;
    const ofWish = server.prompts.filter(({key, status}) => wish.keys.has(key) && status !== 'FAILED');
    if (ofWish.length > 1 + wish.extraPrompts) return 'Another prompt for one wish, and nobody asked her';
    const prompt = server.prompts.find(({key}) => key === gift?.key);
    if (gift?.stage === 'refused' && prompt) return '"No", but a prompt was sent';
    if (phase === 'waiting' && prompt?.gift !== textOf(gift!))
      return '"Check your phone", for no such prompt';
    if (phase === 'confirmed' && prompt?.status !== 'CONFIRMED') return '"Thank you", but nothing was paid';
    if (phase === 'failed' && prompt?.status !== 'FAILED') return '"No money moved", but it still may';
    return null;
  }

  let lastShown = '';
  async function letTimePass(seconds: number, until: () => boolean) {
    const end = Date.now() + seconds * 1000;
    void wait(seconds);
    while (Date.now() < end && !until()) {
      await act(async () => void vi.advanceTimersToNextTimer());
      const {phase, problem} = page.result.current;
      const shown = problem ?? phase;
      if (shown !== lastShown) logEvent(`the page says "${shown}"`);
      expectNo(whatIsUntrue());
      if (shown !== lastShown && phase === 'confirmed') wish = newWish();
      lastShown = shown;
    }
  }

  async function restart() {
    logEvent('the phone ends the app');
    server.appStarts += 1;
    page.unmount();
    useGift.setState({gift: null});
    await restoreGift();
    page = open();
  }

  async function signOutAndIn() {
    // Wait for all responses first: after the sign-out, the app wouldn't receive them.
    await letTimePass(100, () => server.underWay === 0);
    logEvent('she signs out, and in again');
    answerQuestion = null;
    page.unmount();
    useAuthStore.getState().logout();
    signIn();
    page = open();
  }

  function takeNextStep() {
    const {phase, pay, leaveGift, checkAgain} = page.result.current;
    if (phase === 'sending') return;
    // She doesn't pay again for what she has paid, even if the phone has forgotten it.
    const isForgotten = (key: string) => key !== useGift.getState().gift?.key && wish.keys.has(key);
    if (server.prompts.some(({key, status}) => status === 'CONFIRMED' && isForgotten(key))) wish = newWish();
    const prompt = server.prompts.find(({status}) => status === 'PENDING');
    if (prompt && happens(0.3)) {
      prompt.status = oneOf('CONFIRMED', 'CONFIRMED', 'FAILED');
      logEvent(`${prompt.id} is ${prompt.status}`);
    } else if (phase === 'form' || phase === 'failed') {
      if (happens(0.2)) wish = newWish();
      logEvent(`she presses pay for ${textOf(wish.gift)}`);
      pay(wish.gift);
    } else if (phase === 'timeout' && happens(0.5)) checkAgain();
    else if (phase !== 'waiting' || happens(0.4)) leaveGift();
  }

  for (let steps = 0; steps < 14; steps += 1) {
    await letTimePass(oneOf(1, 6, 20, 100), () => page.result.current.phase !== 'sending' && happens(0.3));
    const answer = answerQuestion;
    answerQuestion = null;
    const next = answer ?? oneOf(restart, signOutAndIn, ...Array(8).fill(takeNextStep));
    await act(async () => next());
  }
  cleanup();
  useAuthStore.getState().logout();
  vi.clearAllTimers();
}

test('on a bad connection, no member gets a second prompt that she didn’t ask for, or reads anything untrue', {
  timeout: GIVERS * 300,
}, async () => {
  for (let seed = 1; seed <= GIVERS; seed += 1) await simulateGiver(seed);
});
