import {cleanup, fireEvent, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {sampleConversationId} from '../../server/messaging/sampleChat';
import {openTicket} from '../../server/messaging/tickets';
import {sampleId} from '../../server/sample/people';
import type {World} from '../../server/world';
import {useAuthStore} from '../core/session/session';
import {happens, oneOf, phoneWithBadConnection, settle} from './badConnection';
import {type ScreenLoader, screens} from './screens';
import {openScreen} from './testing';

/** How many members use each feature. Chance and time are simulated, so each member's run is always the same. */
const MEMBERS = Number(import.meta.env.VITE_MEMBERS ?? 5);

type Outcome = 'done' | 'refused' | 'may be done';

interface Feature {
  prepare?: (world: World) => void;
  page: [name: keyof typeof screens, params?: object];
  isOpen: () => boolean;
  /** What the member can do now. */
  actions: (world: World) => string[];
  /** Fills in what isn't in the form yet, and presses the button. */
  press: (action: string, world: World) => Promise<void>;
  /** What the page says about the action, or null while it says nothing. */
  readOutcome: (action: string) => Outcome | null;
  /** Lists what the server has stored. Whatever is added to the list has happened. */
  storedOn: (world: World) => string[];
  /** What the member does after a success. */
  afterSuccess?: (
    action: string,
    world: World,
    passTime: ReturnType<typeof phoneWithBadConnection>['passTime'],
  ) => Promise<void>;
  /** The page must be opened again for the next action. */
  isUsedOnce?: true;
  /** The page shows the current state, so a refusal needn't mention an earlier try. */
  showsCurrentState?: true;
  /** If the member was signed out, she repeats the action later. It must still happen only once. */
  outlivesSignOut?: true;
}

const amina = sampleId('amina');
const me = (world: World) => world.members.find(({profile}) => profile.id === amina)!;

const CONTROLS = 'button, a, [role=button], [role=link], [role=radio], [role=switch]';
const control = (name: RegExp) =>
  [...document.querySelectorAll<HTMLElement>(CONTROLS)].findLast(found =>
    name.test(found.ariaLabel ?? found.textContent ?? ''),
  );
async function press(name: RegExp) {
  control(name)?.click();
  await settle();
}
async function enter(field: Element, value: string) {
  fireEvent.change(field, {target: {value}});
  await settle();
}
const shows = (words: RegExp) => words.test(document.body.textContent ?? '');
const isBusy = () => document.querySelector('[aria-busy=true]') !== null;

/** Messages that leave open whether the action is done. */
const UNSURE =
  /No answer came|may be saved already|took too long|could not be read|Could not reach|^Quillmere is busy|^Too many requests/;
const failureIn = (words: string | null | undefined): Outcome | null =>
  words ? (UNSURE.test(words) ? 'may be done' : 'refused') : null;
const failure = () => failureIn(document.querySelector('[role=alert]')?.textContent);

/** Only two texts, so that the same one is often sent twice. */
const writing = {
  isOpen: () => document.querySelector('textarea') !== null,
  actions: () => ['Ndiyo', 'Sawa'],
  press: async (text: string) => {
    const field = document.querySelector('textarea')!;
    if (field.value !== text) await enter(field, text);
    await press(/^Send$/);
  },
  readOutcome: () => failure() ?? (document.querySelector('textarea')?.value === '' ? 'done' : null),
} satisfies Partial<Feature>;

const GIFTS = [200, 500].flatMap(amount =>
  ['0712 345 678', '0722 345 678'].flatMap(number =>
    [false, true].map(monthly => ({amount, number, monthly})),
  ),
);
const nameOf = ({amount, number, monthly}: (typeof GIFTS)[number]) =>
  `KES ${amount} from ${number}${monthly ? ' every month' : ''}`;
const giftsOn = ({giving}: World) =>
  giving.contributions.map(gift => {
    const number = gift.phone.replace(/^254(...)(...)(...)$/, '0$1 $2 $3');
    return {gift, name: nameOf({amount: gift.amountKes, number, monthly: gift.monthlyOn !== null})};
  });

const features: Record<string, Feature> = {
  'writes in a conversation': {
    ...writing,
    page: ['Conversation', {id: sampleConversationId.direct}],
    storedOn: world => world.chatMessages.flatMap(({senderId, body}) => (senderId === amina ? body : [])),
  },

  'writes in a ticket': {
    ...writing,
    prepare: world => {
      const ticket = {subject: 'My card', category: 'GENERAL', priority: 'LOW', body: 'It is lost.'};
      openTicket(world, amina, ticket).id = 'ticket';
    },
    page: ['TicketDetail', {id: 'ticket'}],
    storedOn: world => world.supportTickets.flatMap(({messages}) => messages.map(({body}) => body)),
  },

  'changes her PIN back and forth': {
    page: ['ChangePin'],
    isOpen: () => document.querySelector('[role=group]') !== null,
    actions: world => ['2638', '7093'].filter(pin => pin !== me(world).pin),
    press: async (action, world) => {
      const steps = {'Your current PIN': me(world).pin!, 'Choose a new PIN': action, 'Type it again': action};
      for (const [step, pin] of Object.entries(steps)) {
        const pad = document.querySelector('[role=group]');
        if (pad?.ariaLabel !== step) continue;
        const next = control(/^(Continue|Save PIN)$/)!;
        if (next.ariaDisabled) for (const key of pin) fireEvent.keyDown(pad, {key});
        await settle();
        await press(/^(Continue|Save PIN)$/);
      }
    },
    isUsedOnce: true,
    readOutcome: () => {
      if (shows(/PIN changed/)) return 'done';
      const pad = document.querySelector('[role=group]')?.textContent;
      return failureIn(pad?.replace(/4 to 6 numbers|1234567890/g, ''));
    },
    storedOn: world => [me(world).pin!],
  },

  'replies to an event': {
    page: ['EventOne', {eventId: 'event-2'}],
    isOpen: () => control(/^(I’m going|Cancel my reply)$/) !== undefined,
    actions: () => [control(/^Cancel my reply$/) ? 'she stays away' : 'she comes'],
    press: action => press(action === 'she comes' ? /^I’m going$/ : /^Cancel my reply$/),
    readOutcome: action => {
      const other = action === 'she comes' ? /^Cancel my reply$/ : /^I’m going$/;
      const isHeard = action !== 'she comes' && shows(/Your reply is cancelled/);
      return failure() ?? (isHeard || control(other) ? 'done' : null);
    },
    showsCurrentState: true,
    storedOn: ({events}) => [events[1]!.replies.includes(amina) ? 'she comes' : 'she stays away'],
  },

  'gives money': {
    page: ['Give'],
    isOpen: () => control(/^Pay /) !== undefined,
    // While a gift's payment prompt is open, the member doesn't want to give the same again.
    actions: world => {
      const open = giftsOn(world).filter(({gift}) => gift.status === 'PENDING');
      return GIFTS.map(nameOf).filter(name => !open.some(known => known.name === name));
    },
    press: async action => {
      const {amount, number, monthly} = GIFTS.find(gift => nameOf(gift) === action)!;
      if (control(RegExp(`^${amount} shillings`))?.ariaChecked !== 'true')
        await press(RegExp(`^${amount} shillings`));
      await press(/^Change the M-Pesa number/);
      const field = screen.queryByLabelText<HTMLInputElement>('M-Pesa number');
      if (field && field.value !== number) await enter(field, number);
      if (control(/every month$/)?.ariaChecked !== String(monthly)) await press(/every month$/);
      await press(/^Pay /);
    },
    readOutcome: () => (shows(/Check your phone|M-Pesa has not answered yet|Thank you/) ? 'done' : failure()),
    afterSuccess: async (action, world, passTime) => {
      const prompt = giftsOn(world).findLast(({name}) => name === action)?.gift;
      if (!prompt || happens(0.4)) return;
      Object.assign(prompt, {status: 'CONFIRMED', receiptNumber: 'MBU-1'});
      await passTime(60, () => shows(/Thank you/));
    },
    storedOn: world => giftsOn(world).map(({name}) => name),
    outlivesSignOut: true,
  },
};

const NEXT_BUTTONS = /^(OK|Give again|Start a new gift|Wrong number. Start again)$/;

async function simulateMember(seed: number, feature: Feature) {
  const phone = phoneWithBadConnection(seed, feature);
  const {world, connection, addToLog, passTime, happened} = phone;
  /** What the page has said about each action, by outcome. */
  const reported: Record<Outcome, string[]> = {done: [], refused: [], 'may be done': []};
  const failWith = (fault: string | null) =>
    expect(fault, [`Member ${seed}`, ...phone.log, fault].join('\n')).toBeNull();

  /** What the page called "done" must have happened, what it called "may be done" at most once, and nothing else. */
  function checkOutcomes() {
    for (const action of new Set([...reported.done, ...happened])) {
      const times = (list: string[]) => list.filter(known => known === action).length;
      const [done, maybe, actual] = [times(reported.done), times(reported['may be done']), times(happened)];
      if (actual < done) failWith(`"${action}" happened ${actual} times; she was told so ${done} times`);
      if (actual > done + maybe)
        failWith(`"${action}" happened ${actual} times; she knows of ${done + maybe}`);
    }
  }

  const isSignedIn = () => useAuthStore.getState().isAuthenticated;
  /** Opens the page. Signs in first if the member has been signed out. */
  async function openPage() {
    do {
      cleanup();
      if (!isSignedIn()) {
        addToLog('she signs in');
        connection.isGood = true;
        await phone.signInAs('amina');
        connection.isGood = false;
      }
      openScreen(...(feature.page as ['Give']));
      await passTime(20, () => feature.isOpen() || control(NEXT_BUTTONS) !== undefined);
      await press(NEXT_BUTTONS);
    } while (!feature.isOpen());
  }

  const isAsked = () => document.querySelector('dialog .cancel') !== null;
  /** Answers the question whether to do it again, which says that the first try may have succeeded. */
  async function answer(action: string) {
    const agrees = happens(0.5);
    addToLog(`she is asked, and ${agrees ? 'agrees' : 'declines'}`);
    if (agrees) reported['may be done'].push(action);
    document.querySelector<HTMLElement>(agrees ? 'dialog button:not(.cancel)' : 'dialog .cancel')?.click();
    await settle();
    return agrees;
  }

  useAuthStore.getState().logout();
  await openPage();
  for (let round = 1; round <= 4; round += 1) {
    const action = oneOf(...feature.actions(world));
    const readPage = () => (isSignedIn() && !isBusy() ? feature.readOutcome(action) : null);
    let outcome: Outcome | null = null;
    let wasUnsure = false;
    // Offline, the page may be out of date and offer what the member has already done.
    const wasDoneBefore = feature.showsCurrentState && feature.storedOn(world).includes(action);
    do {
      if (!isSignedIn()) await openPage();
      if (!feature.isOpen()) failWith('Her page has gone');
      addToLog(`she presses for "${action}"`);
      await feature.press(action, world);
      if (happens(0.1)) {
        await passTime(oneOf(0, 5, 16));
        addToLog('she signs out');
        useAuthStore.getState().logout();
      }
      const hasNews = () => !isSignedIn() || isAsked() || readPage() !== null;
      await passTime(200, hasNews);
      const declines = isAsked() && !(await answer(action));
      if (!declines) await passTime(200, hasNews);
      outcome = isSignedIn() && !declines ? readPage() : 'may be done';
      addToLog(isSignedIn() ? `the page says: ${outcome}` : 'she is signed out');
      if (!outcome) failWith(`She is told nothing of "${action}"`);
      if (outcome === 'done') break;
      if (outcome === 'may be done') wasUnsure = true;
      await (happens(0.3) ? phone.putInBackground(1000) : passTime(oneOf(1, 20)));
      if (outcome === 'may be done' && readPage() === 'done') {
        addToLog('the page says: done');
        outcome = 'done';
      }
    } while (outcome !== 'done' && (isSignedIn() || feature.outlivesSignOut) && happens(0.5));
    if (wasUnsure && outcome === 'refused' && feature.showsCurrentState) outcome = 'may be done';
    if (!wasDoneBefore) reported[outcome!].push(action);
    checkOutcomes();
    if (outcome === 'done' && isSignedIn()) await feature.afterSuccess?.(action, world, passTime);
    await passTime(60);
    checkOutcomes();
    if (!isSignedIn() || feature.isUsedOnce || !feature.isOpen() || happens(0.3)) await openPage();
  }
}

function endTrouble() {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
}
afterEach(endTrouble);

for (const [does, feature] of Object.entries(features)) {
  test(`a member who ${does} on a bad connection reads what really happened`, {
    timeout: MEMBERS * 20_000,
  }, async () => {
    // Load the page's code before the simulation begins, because loading takes real time.
    await (screens[feature.page[0]] as ScreenLoader)();
    for (let seed = 1; seed <= MEMBERS; seed += 1) {
      await simulateMember(seed, feature);
      endTrouble();
    }
  });
}
