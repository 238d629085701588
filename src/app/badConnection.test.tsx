import {cleanup, fireEvent, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {sampleTalk} from '../../server/messaging/sampleChat';
import {openTicket} from '../../server/messaging/tickets';
import {sampleId} from '../../server/sample/people';
import type {World} from '../../server/world';
import {useAuthStore} from '../core/session/session';
import {happens, oneOf, phoneWithBadConnection, settle} from './badConnection';
import {type ScreenLine, screens} from './screens';
import {openScreen} from './testing';

/** How many members use each feature. Chance and time are the test's own, so each member's run is always the same. */
const MEMBERS = Number(import.meta.env.VITE_MEMBERS ?? 5);

type Told = 'done' | 'refused' | 'may be done';

interface Feature {
  prepare?: (world: World) => void;
  page: [name: keyof typeof screens, params?: object];
  isOpen: () => boolean;
  /** What the member may want to do now. */
  wishes: (world: World) => string[];
  /** Fills in what isn't in the form yet, and presses the button. */
  press: (wish: string, world: World) => Promise<void>;
  /** What the page says about the wish, or null while it says nothing. */
  tells: (wish: string) => Told | null;
  /** Lists what the server has stored. Whatever is added to the list has happened. */
  storedOn: (world: World) => string[];
  /** What the member does after a success. */
  goOn?: (
    wish: string,
    world: World,
    pass: ReturnType<typeof phoneWithBadConnection>['pass'],
  ) => Promise<void>;
  /** The page must be opened again for the next wish. */
  takesOneWish?: true;
  /** The page shows the current state, so a refusal needn't mention an earlier try. */
  showsWhatHolds?: true;
  /** After signing in again the member still wants the same thing, and only once. */
  outlivesSession?: true;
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

/** Messages that leave open whether the wish is done. */
const UNSURE =
  /No answer came|may be saved already|took too long|could not be read|Could not reach|^Quillmere is busy|^Too many requests/;
const failureIn = (words: string | null | undefined): Told | null =>
  words ? (UNSURE.test(words) ? 'may be done' : 'refused') : null;
const failure = () => failureIn(document.querySelector('[role=alert]')?.textContent);

/** Only two texts, so that the same one is often sent twice. */
const writing = {
  isOpen: () => document.querySelector('textarea') !== null,
  wishes: () => ['Ndiyo', 'Sawa'],
  press: async (text: string) => {
    const field = document.querySelector('textarea')!;
    if (field.value !== text) await enter(field, text);
    await press(/^Send$/);
  },
  tells: () => failure() ?? (document.querySelector('textarea')?.value === '' ? 'done' : null),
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
    page: ['Conversation', {id: sampleTalk.direct}],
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

  'changes her PIN to and fro': {
    page: ['ChangePin'],
    isOpen: () => document.querySelector('[role=group]') !== null,
    wishes: world => ['2638', '7093'].filter(pin => pin !== me(world).pin),
    press: async (wish, world) => {
      const steps = {'Your current PIN': me(world).pin!, 'Choose a new PIN': wish, 'Type it again': wish};
      for (const [step, pin] of Object.entries(steps)) {
        const pad = document.querySelector('[role=group]');
        if (pad?.ariaLabel !== step) continue;
        const next = control(/^(Continue|Save PIN)$/)!;
        if (next.ariaDisabled) for (const key of pin) fireEvent.keyDown(pad, {key});
        await settle();
        await press(/^(Continue|Save PIN)$/);
      }
    },
    takesOneWish: true,
    tells: () => {
      if (shows(/PIN changed/)) return 'done';
      const pad = document.querySelector('[role=group]')?.textContent;
      return failureIn(pad?.replace(/4 to 6 numbers|1234567890/g, ''));
    },
    storedOn: world => [me(world).pin!],
  },

  'replies to an event': {
    page: ['EventOne', {eventId: 'event-2'}],
    isOpen: () => control(/^(I’m going|Cancel my reply)$/) !== undefined,
    wishes: () => [control(/^Cancel my reply$/) ? 'she stays away' : 'she comes'],
    press: wish => press(wish === 'she comes' ? /^I’m going$/ : /^Cancel my reply$/),
    tells: wish => {
      const other = wish === 'she comes' ? /^Cancel my reply$/ : /^I’m going$/;
      const isHeard = wish !== 'she comes' && shows(/Your reply is cancelled/);
      return failure() ?? (isHeard || control(other) ? 'done' : null);
    },
    showsWhatHolds: true,
    storedOn: ({events}) => [events[1]!.replies.includes(amina) ? 'she comes' : 'she stays away'],
  },

  gives: {
    page: ['Give'],
    isOpen: () => control(/^Pay /) !== undefined,
    // While a gift's payment prompt is open, the member doesn't want to give the same again.
    wishes: world => {
      const open = giftsOn(world).filter(({gift}) => gift.status === 'PENDING');
      return GIFTS.map(nameOf).filter(name => !open.some(known => known.name === name));
    },
    press: async wish => {
      const {amount, number, monthly} = GIFTS.find(gift => nameOf(gift) === wish)!;
      if (control(RegExp(`^${amount} shillings`))?.ariaChecked !== 'true')
        await press(RegExp(`^${amount} shillings`));
      await press(/^Change the M-Pesa number/);
      const field = screen.queryByLabelText<HTMLInputElement>('M-Pesa number');
      if (field && field.value !== number) await enter(field, number);
      if (control(/every month$/)?.ariaChecked !== String(monthly)) await press(/every month$/);
      await press(/^Pay /);
    },
    tells: () => (shows(/Check your phone|M-Pesa has not answered yet|Thank you/) ? 'done' : failure()),
    goOn: async (wish, world, pass) => {
      const prompt = giftsOn(world).findLast(({name}) => name === wish)?.gift;
      if (!prompt || happens(0.4)) return;
      Object.assign(prompt, {status: 'CONFIRMED', receiptNumber: 'MBU-1'});
      await pass(60, () => shows(/Thank you/));
    },
    storedOn: world => giftsOn(world).map(({name}) => name),
    outlivesSession: true,
  },
};

const NEXT_BUTTONS = /^(OK|Give again|Start a new gift|Wrong number. Start again)$/;

async function simulateMember(seed: number, feature: Feature) {
  const phone = phoneWithBadConnection(seed, feature);
  const {world, line, tell, pass, happened} = phone;
  const told: Record<Told, string[]> = {done: [], refused: [], 'may be done': []};
  const expectNo = (fault: string | null) =>
    expect(fault, [`Member ${seed}`, ...phone.story, fault].join('\n')).toBeNull();

  /** What the page called "done" must have happened, what it called "may be done" at most once, and nothing else. */
  function judge() {
    for (const wish of new Set([...told.done, ...happened])) {
      const times = (list: string[]) => list.filter(known => known === wish).length;
      const [done, maybe, did] = [times(told.done), times(told['may be done']), times(happened)];
      if (did < done) expectNo(`"${wish}" happened ${did} times; she was told so ${done} times`);
      if (did > done + maybe) expectNo(`"${wish}" happened ${did} times; she knows of ${done + maybe}`);
    }
  }

  const isSignedIn = () => useAuthStore.getState().isAuthenticated;
  /** Opens the page. Signs in first if the member has been signed out. */
  async function openPage() {
    do {
      cleanup();
      if (!isSignedIn()) {
        tell('she signs in');
        line.isGood = true;
        await phone.signInAs('amina');
        line.isGood = false;
      }
      openScreen(...(feature.page as ['Give']));
      await pass(20, () => feature.isOpen() || control(NEXT_BUTTONS) !== undefined);
      await press(NEXT_BUTTONS);
    } while (!feature.isOpen());
  }

  const isAsked = () => document.querySelector('dialog .cancel') !== null;
  /** Answers the question whether to do it again, which says that the first try may have succeeded. */
  async function answer(wish: string) {
    const agrees = happens(0.5);
    tell(`she is asked, and ${agrees ? 'agrees' : 'declines'}`);
    if (agrees) told['may be done'].push(wish);
    document.querySelector<HTMLElement>(agrees ? 'dialog button:not(.cancel)' : 'dialog .cancel')?.click();
    await settle();
    return agrees;
  }

  useAuthStore.getState().logout();
  await openPage();
  for (let wishes = 4; wishes > 0; wishes -= 1) {
    const wish = oneOf(...feature.wishes(world));
    const readPage = () => (isSignedIn() && !isBusy() ? feature.tells(wish) : null);
    let outcome: Told | null = null;
    let wasUnsure = false;
    // Offline, the page may be out of date and offer what the member has already done.
    const isSoAlready = feature.showsWhatHolds && feature.storedOn(world).includes(wish);
    do {
      if (!isSignedIn()) await openPage();
      if (!feature.isOpen()) expectNo('Her page has gone');
      tell(`she presses for "${wish}"`);
      await feature.press(wish, world);
      if (happens(0.1)) {
        await pass(oneOf(0, 5, 16));
        tell('she signs out');
        useAuthStore.getState().logout();
      }
      const hasNews = () => !isSignedIn() || isAsked() || readPage() !== null;
      await pass(200, hasNews);
      const declines = isAsked() && !(await answer(wish));
      if (!declines) await pass(200, hasNews);
      outcome = isSignedIn() && !declines ? readPage() : 'may be done';
      tell(isSignedIn() ? `the page says: ${outcome}` : 'she is signed out');
      if (!outcome) expectNo(`She is told nothing of "${wish}"`);
      if (outcome === 'done') break;
      if (outcome === 'may be done') wasUnsure = true;
      await (happens(0.3) ? phone.putAway(1000) : pass(oneOf(1, 20)));
      if (outcome === 'may be done' && readPage() === 'done') {
        tell('the page says: done');
        outcome = 'done';
      }
    } while (outcome !== 'done' && (isSignedIn() || feature.outlivesSession) && happens(0.5));
    if (wasUnsure && outcome === 'refused' && feature.showsWhatHolds) outcome = 'may be done';
    if (!isSoAlready) told[outcome!].push(wish);
    judge();
    if (outcome === 'done' && isSignedIn()) await feature.goOn?.(wish, world, pass);
    await pass(60);
    judge();
    if (!isSignedIn() || feature.takesOneWish || !feature.isOpen() || happens(0.3)) await openPage();
  }
}

function endTrouble() {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
}
afterEach(endTrouble);

for (const [does, feature] of Object.entries(features)) {
  test(`whoever ${does} on a bad connection is told the truth`, {timeout: MEMBERS * 20_000}, async () => {
    // Loaded beforehand, because that takes real time.
    await (screens[feature.page[0]] as ScreenLine)();
    for (let seed = 1; seed <= MEMBERS; seed += 1) {
      await simulateMember(seed, feature);
      endTrouble();
    }
  });
}
