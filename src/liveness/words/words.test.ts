import {beforeEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {type SpeechEvents, SpeechRecognizer} from '../../platform/SpeechRecognizer';
import {fetchChallengeWords, LOCAL_WORD_BANK} from './challengeWords';
import {fold, heardWords, normalise} from './matching';
import {SpokenWords} from './SpokenWords';
import {WordListener} from './WordListener';

test.each([
  ['democracy', 'demokrasi', true],
  ['kura', 'cura', true],
  ['kura', 'kuro', true],
  ['haki', 'Háki!', true],
  ['freedom', 'I want free dom now', true],
  ["ng'ombe", 'ngombe', true],
  ["ng'ombe", "ng'ombe", true],
  ['nation', 'nations', true],
  ['nation', 'nationally', false],
  ['haki', 'kura', false],
  ['ukr', 'ukt', false],
])('"%s" is heard in "%s": %s', (word, transcript, isHeard) => {
  expect(heardWords([word], [transcript])).toEqual(isHeard ? [normalise(word)] : []);
});

test('spellings that sound alike become one', () => {
  expect([fold('coffee'), fold('democracy')]).toEqual(['kofi', 'demokraki']);
});

test('the words come from the server or, if it doesn’t answer, from the phone', async () => {
  const {world} = practice();
  expect(await fetchChallengeWords()).toMatchObject({source: 'server', words: {length: 3}});
  world.hearingFinding = 'unavailable';
  const {words, source} = await fetchChallengeWords();
  expect(source).toBe('device');
  expect(new Set(words).size).toBe(3);
  for (const word of words) expect(LOCAL_WORD_BANK).toContain(word);
});

/** Events of a simulated speech recogniser, which the test triggers. */
let recogniser: SpeechEvents;
let starts: string[] = [];
beforeEach(() => {
  starts = [];
  vi.spyOn(SpeechRecognizer, 'listen').mockImplementation(events => {
    recogniser = events;
    return () => {};
  });
  vi.spyOn(SpeechRecognizer, 'start').mockImplementation(async locale => {
    starts.push(locale);
  });
  vi.useFakeTimers();
});

function listenFor(...words: string[]) {
  const heard = vi.fn();
  const states: string[] = [];
  const listener = new WordListener(words, heard, state => states.push(state));
  void listener.start();
  recogniser.started();
  return {listener, heard, states};
}

test('words are ticked off as they are heard, and stay ticked', async () => {
  const {listener, heard} = listenFor('kura', 'uhuru');
  recogniser.partialResults(['kura ni']);
  recogniser.results(['nothing of it']);
  await vi.advanceTimersByTimeAsync(150);
  expect(starts).toHaveLength(2);
  recogniser.partialResults(['uhuru']);
  expect(heard.mock.calls).toEqual([[['kura']], [['kura', 'uhuru']]]);
  recogniser.results(['uhuru']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(starts).toHaveLength(2);
  expect(listener.report()).toMatchObject({state: 'listening', restarts: 1, heard: ['kura', 'uhuru']});
});

test.each([
  ['a microphone that has gone silent', [-100, -100, -100, -100, -100], 'silenced'],
  ['a quiet room', [-60, -60.5, -60, -60, -60], 'listening'],
  ['too few levels to tell', [-100, -100, -100, -100], 'listening'],
])('the listener’s state with %s: %j', async (_, levels, state) => {
  const cancel = vi.spyOn(SpeechRecognizer, 'cancel');
  const {listener} = listenFor('kura');
  for (const level of levels) recogniser.volumeChanged(level);
  await vi.advanceTimersByTimeAsync(1800);
  expect(listener.report().state).toBe(state);
  expect(cancel).toHaveBeenCalledTimes(state === 'silenced' ? 1 : 0);
});

test.each([
  ['nothing heard', [7, 6], ['en-KE', 'en-KE', 'en-KE'], 'listening'],
  ['an unsupported language', [12], ['en-KE', 'en-US'], 'listening'],
  ['two unsupported languages', [12, 13], ['en-KE', 'en-US'], 'unavailable'],
  ['no permission', [9], ['en-KE'], 'unavailable'],
  ['no connection', [2], ['en-KE'], 'unavailable'],
  ['13 tries without a word', Array(13).fill(7), Array(13).fill('en-KE'), 'unavailable'],
])('the listener’s state after %s', async (_, errors, locales, state) => {
  const {listener} = listenFor('kura');
  for (const code of errors) {
    recogniser.error(code);
    await vi.advanceTimersByTimeAsync(120);
  }
  expect(starts).toEqual(locales);
  expect(listener.report().state).toBe(state);
});

function sayWords(...words: string[]) {
  const [change, end] = [vi.fn(), vi.fn()];
  const spoken = new SpokenWords(change, end);
  spoken.begin(words, true);
  recogniser.started();
  return {spoken, change, end};
}

test('the time for the words ends once all have been heard', () => {
  const {spoken, change, end} = sayWords('kura', 'uhuru');
  recogniser.partialResults(['kura']);
  expect(end).not.toHaveBeenCalled();
  recogniser.partialResults(['uhuru']);
  expect(end).toHaveBeenCalledOnce();
  expect(change).toHaveBeenLastCalledWith({heard: ['kura', 'uhuru']});
  expect(spoken.stop()).toMatchObject({state: 'listening', heard: ['kura', 'uhuru']});
});

test('speech recognition that silences the recording is stopped, and the time for the words starts again', async () => {
  const {change, end} = sayWords('kura');
  for (let i = 0; i < 5; i++) recogniser.volumeChanged(-100);
  await vi.advanceTimersByTimeAsync(1800);
  expect(change).toHaveBeenLastCalledWith({mode: 'manual'});
  await vi.advanceTimersByTimeAsync(7900);
  expect(end).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(100);
  expect(end).toHaveBeenCalledOnce();
});
