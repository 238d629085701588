import {render, renderHook, screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, onTestFinished, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import type {Election} from '../../server/elections/records';
import {practice} from '../../server/testing';
import {BackNavigation} from '../app/BackNavigation';
import {openScreen, press, pressUntil, says} from '../app/testing';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useAuthStore} from '../core/session/session';
import {useVoterRecords} from '../elections';
import {watchDoubleTaps} from '../platform/doubleTapGuard';
import {queryAllBySpokenLabel, stopClickClock} from '../ui/testing';
import {memberBallotBox} from './ballot/memberBallotBox';
import {acceptGrant, hasExpired} from './recheck/grant';

/** Signs a member in and opens her ballot, as if she had passed the checks. `change` may edit the election before. */
async function openBallot(title = 'Party leaders 2026', change: (election: Election) => void = () => {}) {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const election = server.world.elections.find(one => one.title === title)!;
  change(election);
  const issueToken = (token: string) =>
    server.world.recheckTokens.push({
      token,
      memberId: profile.id,
      electionId: election.id,
      endsAt: Date.now() + 600_000,
    });
  issueToken('good');
  const app = openScreen('Receipts');
  const open = (reAuthToken: string) =>
    app.navigation.navigate('Voting', {electionId: election.id, reAuthToken});
  await waitFor(() => expect(app.navigation.isReady()).toBe(true));
  open('good');
  await says(election.positions[0]!.title);
  const casts = () => server.requestsTo(`/api/voting/${election.id}/cast`);
  const votes = () => server.world.votes.filter(vote => vote.electionId === election.id);
  /** Records a vote of the member on the server without a cast from this page. */
  const record = (receiptHash: string, castAt: number) =>
    server.world.votes.push({
      electionId: election.id,
      memberId: profile.id,
      positionId: election.positions[0]!.id,
      receiptHash,
      castAt: new Date(castAt).toISOString(),
    });
  return {server, election, casts, votes, record, issueToken, open, ...app};
}

/** Chooses the second candidate of each race. */
async function chooseAll(races: number) {
  for (let race = 1; race <= races; race += 1) {
    (await screen.findAllByRole('radio'))[1]!.click();
    if (race < races) await press('button', /^Next: /);
  }
}

/** Presses "Cast ballot" until it works: a new button ignores presses for a moment. */
async function pressCast() {
  const button = await screen.findByRole('button', {name: 'Cast ballot'});
  await waitFor(
    () => {
      button.click();
      expect(button.isConnected && button.getAttribute('aria-busy') !== 'true').toBe(false);
    },
    {interval: 100},
  );
}

test('a double tap on "Review and cast" doesn’t cast, and one cast records all races', async () => {
  const {casts, votes, route} = await openBallot();
  await chooseAll(3);
  onTestFinished(watchDoubleTaps());
  const clock = stopClickClock();
  await press('button', 'Review and cast');
  (await screen.findByRole('button', {name: 'Cast ballot'})).click();
  clock.mockRestore();
  expect(casts()).toEqual([]);
  await pressCast();
  await says('All 3 positions went in one ballot.');
  expect(casts()).toHaveLength(1);
  const codes = votes().map(({receiptHash}) => [...receiptHash].join(' '));
  const expectSpokenCodes = () => {
    for (const code of codes) expect(queryAllBySpokenLabel(`Receipt code ${code}`)).toHaveLength(1);
  };
  expectSpokenCodes();
  await pressUntil('button', 'View all receipts', () => expect(route()?.name).toBe('Receipts'));
  await waitFor(expectSpokenCodes);
});

test('if two candidates have the same name and no ballot number, the review adds their party', async () => {
  await openBallot('Candidate for Governor', ({candidates}) => {
    for (const candidate of candidates) Object.assign(candidate, {ballotNumber: null});
    Object.assign(candidates[0]!, {fullName: 'Mary Wanjiku', party: 'Umoja slate'});
    Object.assign(candidates[1]!, {fullName: 'Mary Wanjiku', party: 'Mwamko slate'});
  });
  await press('button', /^Mary Wanjiku, Mwamko slate/);
  await press('button', /^Mary Wanjiku, Umoja slate/);
  await press('button', 'Review and cast');
  const marks = await screen.findAllByText(/ slate$/);
  expect(marks.map(({parentElement}) => parentElement!.textContent)).toEqual([
    '1.  Mary Wanjiku  Mwamko\u00a0slate',
    '2.  Mary Wanjiku  Umoja\u00a0slate',
  ]);
});

test('a double tap on "Change" doesn’t mark a candidate', async () => {
  await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  onTestFinished(watchDoubleTaps());
  const change = await screen.findByRole('link', {name: 'Change Party leader'});
  const {left, top} = change.getBoundingClientRect();
  const at = {clientX: left + 10, clientY: top + 10};
  const tap = () =>
    document
      .elementFromPoint(at.clientX, at.clientY)!
      .dispatchEvent(new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true}));
  stopClickClock();
  tap();
  await waitFor(() => expect(change.isConnected).toBe(false));
  tap();
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(screen.getAllByRole('radio')[1]!.getAttribute('aria-checked')).toBe('true');
});

test('pressing "Change" beside a race moves the focus to the title of that race', async () => {
  await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  await press('link', 'Change Deputy leader');
  await waitFor(() => expect(document.activeElement?.textContent).toBe('Deputy leader'));
});

test('a ballot is shown as recorded even if the response to the cast was lost', async () => {
  const {server, election, casts, votes} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('lost', {path: `/api/voting/${election.id}/cast`});
  await pressCast();
  await says('All 3 positions went in one ballot.');
  expect([casts().length, votes().length]).toEqual([1, 3]);
  expect(screen.queryByText(/^You had already voted/)).toBeNull();
});

test.each([
  ['not known', 'Not known yet', 'Not known yet', [/^No answer came back/]],
  ['recorded', 'Receipt', 'Receipt', [/^Your ballot is recorded/, /^You had already voted/]],
  ['not known, then recorded', 'Not known yet', 'Receipt', [/^Your ballot is recorded/]],
])(
  'an outcome that arrives while another page covers the ballot is announced when the voter returns (%s)',
  async (outcome, shown, heading, announced) => {
    const {server, election, navigation, record} = await openBallot();
    await chooseAll(3);
    await press('button', 'Review and cast');
    const cast = Promise.withResolvers<never>();
    if (outcome === 'recorded') record('ABCD', Date.now() - 3_600_000);
    else server.trouble('cut', {path: `/api/voting/${election.id}/status`, times: 99});
    vi.spyOn(apiClient, 'castBallot').mockReturnValue(cast.promise);
    await pressCast();
    navigation.navigate('NFCChip');
    await waitFor(() => expect(document.activeElement?.textContent).toBe('Your card’s chip'));
    const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
    cast.reject(unreachableError());
    await screen.findByText(shown);
    await new Promise(resolve => setTimeout(resolve, 100));
    expect(announce).not.toHaveBeenCalled();

    if (outcome === 'not known, then recorded') {
      server.endTrouble();
      record('ABCD', Date.now());
    }
    navigation.goBack();
    await waitFor(() => expect(document.activeElement?.textContent).toBe(heading));
    const announcedTexts = () => announce.mock.calls.map(([words]) => words);
    await expect.poll(announcedTexts).toEqual(announced.map(words => expect.stringMatching(words)));
  },
);

test('while its outcome is unknown, a sent ballot can’t be changed and is never called "not cast"', async () => {
  const {server, election, votes} = await openBallot();
  const {result: records} = renderHook(useVoterRecords);
  const participation = () => records.current[election.id]?.participation;
  await expect.poll(participation).toBe('notVoted');
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('lost', {path: `/api/voting/${election.id}/cast`});
  server.trouble('cut', {path: `/api/voting/${election.id}/status`, times: 99});
  await page.viewport(360, 480);
  screen.getByRole('link', {name: 'Change Secretary-General'}).scrollIntoView();
  await pressCast();
  // The heading is in view, although the voter had scrolled down.
  const {top} = (await says('Not known yet')).getBoundingClientRect();
  expect(top).toBeGreaterThan(0);
  expect(document.activeElement?.textContent).toBe('Not known yet');
  expect(screen.queryByRole('alertdialog')).toBeNull();
  // A screen reader says the result of each "Check again", even if nothing has changed.
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const expectAnnouncement = () =>
    expect(announce).toHaveBeenCalledWith(expect.stringMatching(/^No answer came back/));
  await pressUntil('button', 'Check again', expectAnnouncement);
  // Home and the list of elections show this too, instead of "not voted".
  expect(participation()).toBe('unknown');
  expect(screen.queryByRole('link', {name: /^Change/})).toBeNull();
  // The voter may leave before the outcome is known.
  (await screen.findAllByRole('button', {name: 'Back'})).at(-1)!.click();
  const leaving = await screen.findByRole('alertdialog', {name: 'Leave your ballot?'});
  expect(leaving.textContent).toContain('Your ballot may have been recorded.');
  leaving.querySelector('button')!.click();
  server.endTrouble();
  const expectReceipt = () => screen.getByText('All 3 positions went in one ballot.');
  await pressUntil('button', 'Check again', expectReceipt);
  expect(votes()).toHaveLength(3);
});

test('a voter who leaves while her ballot is being sent reads that it may have been recorded', async () => {
  const {server, election, navigation} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('slow', {path: `/api/voting/${election.id}/cast`, seconds: 3});
  await pressCast();
  const goBack = () => {
    navigation.goBack();
    return true;
  };
  render(<BackNavigation goBack={goBack} />);
  // The back button of the phone.
  history.back();
  await says(/^Your ballot may have been recorded/);
});

test('if the server refuses to say whether a member has voted, the page asks again by itself and never casts twice', async () => {
  const {server, election, casts} = await openBallot();
  const path = `/api/voting/${election.id}/status`;
  const statusRequests = () => server.requestsTo(path).length;
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('lost', {path: `/api/voting/${election.id}/cast`});
  server.trouble('403', {path, times: 2});
  await pressCast();
  await says('Not known yet');
  const before = statusRequests();
  const requestsOnceOnline = () => window.dispatchEvent(new Event('online')) && statusRequests();
  await expect.poll(requestsOnceOnline, {timeout: 3000, interval: 1000}).toBeGreaterThan(before);
  await says('All 3 positions went in one ballot.');
  expect(casts()).toHaveLength(1);
});

test.each([
  ['401', /^Your session ended before your ballot was cast/],
  ['lost', /^Your session ended while your ballot was being sent. It is not known yet/],
] as const)(
  'when the session ends during a cast (%s), the sign-in page says what is known of the ballot',
  async (kind, words) => {
    const {server, election, navigation} = await openBallot();
    await chooseAll(3);
    await press('button', 'Review and cast');
    server.trouble(kind, {path: `/api/voting/${election.id}/cast`});
    server.world.sessions = [];
    // As in the whole app, the sign-in page replaces the ballot before the last response arrives.
    const stop = useAuthStore.subscribe(({isAuthenticated}) => {
      if (!isAuthenticated) navigation.resetRoot({routes: [{name: 'Login'}]});
    });
    onTestFinished(stop);
    await pressCast();
    await says(words);
    await server.signInAs('esther');
    await waitFor(() => expect(screen.queryByText(words)).toBeNull());
  },
);

test('when the server answers a cast with 503, every mark is kept, and the next cast has a new idempotency key', async () => {
  const {server, election, casts} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('503', {path: `/api/voting/${election.id}/cast`});
  await pressCast();
  const dialog = await screen.findByRole('alertdialog', {name: 'Ballot not cast'});
  dialog.querySelector('button')!.click();
  await press('button', 'Review and cast');
  await pressCast();
  await says('All 3 positions went in one ballot.');
  const keys = casts().map(({headers}) => new Headers(headers).get('Idempotency-Key'));
  expect(new Set(keys).size).toBe(2);
});

test('a ballot refused because a marked candidate was replaced shows the new candidate', async () => {
  const {election} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  const {id} = election.positions[2]!;
  const replaced = election.candidates.filter(({positionId}) => positionId === id)[1]!;
  Object.assign(replaced, {id: 'another', fullName: 'Nafula Wekesa'});
  await pressCast();
  const dialog = await screen.findByRole('alertdialog', {name: 'Ballot not cast'});
  dialog.querySelector('button')!.click();
  (await screen.findByRole('radio', {name: /Nafula Wekesa/, checked: false})).click();
  await press('button', 'Review and cast');
  await pressCast();
  await says('All 3 positions went in one ballot.');
});

test('candidates that load during the review don’t change the ballot under review', async () => {
  const {server, election, casts} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  const {id} = election.positions[2]!;
  const replaced = election.candidates.filter(({positionId}) => positionId === id)[1]!;
  const {fullName} = replaced;
  Object.assign(replaced, {id: 'another', fullName: 'Nafula Wekesa'});
  server.trouble('503', {path: `/api/voting/${election.id}/cast`});
  server.trouble('slow', {path: '/api/candidates', seconds: 2});
  await pressCast();
  (await screen.findByRole('alertdialog', {name: 'Ballot not cast'})).querySelector('button')!.click();
  await press('button', 'Review and cast');
  await new Promise(resolve => setTimeout(resolve, 2500));
  await says(fullName);
  await pressCast();
  (await screen.findByRole('alertdialog', {name: 'Ballot not cast'})).querySelector('button')!.click();
  await screen.findByRole('radio', {name: /Nafula Wekesa/, checked: false});
  expect(casts()).toHaveLength(2);
});

test('a voter who has already voted elsewhere reads that the receipt belongs to that ballot', async () => {
  const {record} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  record('ABCD', Date.now() - 3_600_000);
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  await pressCast();
  await says(/^You had already voted in this election/);
  await waitFor(() => expect(announce).toHaveBeenCalledWith(expect.stringMatching(/^You had already voted/)));
  expect(queryAllBySpokenLabel('Receipt code A B C D')).not.toEqual([]);
});

test('if the server answers a cast with 503 but records the ballot a moment later, the receipt appears', async () => {
  const {server, election, record} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('503', {path: `/api/voting/${election.id}/cast`});
  const statusRequests = () => server.requestsTo(`/api/voting/${election.id}/status`).length;
  const before = statusRequests();
  await pressCast();
  await expect.poll(statusRequests).toBe(before + 1);
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(screen.queryByRole('alertdialog')).toBeNull();
  record('ABCD', Date.now());
  await expect.poll(() => queryAllBySpokenLabel('Receipt code A B C D').length).toBe(1);
  expect(screen.queryByText(/^You had already voted/)).toBeNull();
});

test('if the cast times out, the ballot is never called "not cast", and its receipt appears once it is recorded', async () => {
  const {record} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  vi.spyOn(apiClient, 'castBallot').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  await pressCast();
  const dialog = await screen.findByRole('alertdialog', {name: 'Your ballot has not arrived yet'});
  dialog.querySelector('button')!.click();
  (await screen.findAllByRole('button', {name: 'Back'})).at(-1)!.click();
  const leaving = await screen.findByRole('alertdialog', {name: 'Leave your ballot?'});
  expect(leaving.textContent).toContain('Your ballot may have been recorded.');
  record('ABCD', Date.now());
  window.dispatchEvent(new Event('online'));
  await screen.findByRole('heading', {name: 'Your ballot is recorded'});
  expect(screen.queryByRole('alertdialog')).toBeNull();
  await expect.poll(() => document.activeElement?.textContent).toBe('Receipt');
  expect(screen.queryByText(/^You had already voted/)).toBeNull();
});

const comeBackOnline = () => window.dispatchEvent(new Event('online'));

test('when voting ends, an open ballot and one opened later say so; "Go back" opens the election’s page, not the checks', async () => {
  const {election, route, open} = await openBallot();
  const focusedText = () => document.activeElement?.textContent;
  (await screen.findAllByRole('radio'))[1]!.click();
  election.status = 'SUSPENDED';
  comeBackOnline();
  await expect.poll(focusedText).toBe('Voting is closed');
  await press('button', 'Go back');
  await waitFor(() => expect(route()?.name).toBe('ElectionDetail'));
  open('good');
  await expect.poll(focusedText).toBe('Voting is closed');
  screen.getByText('Nothing was cast.');
});

test('when voting ends while a ballot’s outcome is unknown, the page says that it may have been recorded', async () => {
  const {server, election} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  server.trouble('lost', {path: `/api/voting/${election.id}/cast`});
  server.trouble('cut', {path: `/api/voting/${election.id}/status`, times: 99});
  await pressCast();
  await says('Not known yet');
  election.status = 'VOTING_CLOSED';
  comeBackOnline();
  await says('Voting is closed');
  screen.getByText(/^Your ballot may have been recorded/);
});

test('a voter who casts too late reads that voting has ended, but only once the server has answered her cast', async () => {
  const {election} = await openBallot();
  await chooseAll(3);
  await press('button', 'Review and cast');
  const sent = Promise.withResolvers<unknown>();
  vi.spyOn(apiClient, 'castBallot').mockReturnValueOnce(sent.promise);
  await pressCast();
  election.status = 'VOTING_CLOSED';
  comeBackOnline();
  await new Promise(resolve => setTimeout(resolve, 500));
  screen.getByRole('button', {name: 'Cast ballot'});
  // A change made now would be missing from the ballot that is being sent.
  expect(screen.queryByRole('link', {name: /^Change/})).toBeNull();
  sent.reject(new ApiError('Voting in this election has closed.', 409, 'voting_closed'));
  await says('Voting is closed');
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  election.status = 'VOTING_OPEN';
  comeBackOnline();
  await screen.findByRole('button', {name: 'Review and cast'});
  await new Promise(resolve => setTimeout(resolve, 200));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('when the checks have expired and are repeated, all marks are back except those for candidates who have left the ballot', async () => {
  const {server, election, route, open, issueToken} = await openBallot('Policy council');
  const [first, second] = await screen.findAllByRole('checkbox');
  first!.click();
  await waitFor(() => expect(first!.getAttribute('aria-checked')).toBe('true'));
  second!.click();
  await press('button', /^Next: /);
  (await screen.findAllByRole('checkbox'))[0]!.click();
  server.world.recheckTokens = [];
  await press('button', 'Review and cast');
  await pressCast();
  const dialog = await screen.findByRole('alertdialog', {name: 'Ballot not cast'});
  [...dialog.querySelectorAll('button')].find(({textContent}) => textContent === 'Re-check face')!.click();

  await waitFor(() => expect(route()?.name).toBe('Receipts'));
  election.candidates.shift();
  issueToken('new');
  open('new');
  // The ballot opens at the race where the member was before.
  await press('button', 'Back: Council members');
  await says(/^1 of 3 ticked/);
  await press('button', 'Next: Council chairperson');
  await press('button', 'Review and cast');
  await pressCast();
  await says('All 2 positions went in one ballot.');
});

test('a slow voter is warned before her checks expire, and can repeat them without losing a mark', async () => {
  acceptGrant({verified: true, reAuthToken: 'good', expiresIn: 200});
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {route, open, issueToken} = await openBallot();
  (await screen.findAllByRole('radio'))[1]!.click();
  await press('button', 'Next: Deputy leader');
  await says(/^Your face check is good for 3 more min/);
  expect(announce).toHaveBeenCalledWith(expect.stringMatching(/^Your face check is good for 3 more min/));
  await press('link', 'Re-check face');

  await waitFor(() => expect(route()?.name).toBe('Receipts'));
  expect(hasExpired('good')).toBe(true);
  issueToken('new');
  open('new');
  await press('button', 'Back: Party leader');
  await waitFor(() => expect(screen.getAllByRole('radio', {checked: true})).toHaveLength(1));
  expect(screen.queryByRole('link', {name: 'Re-check face'})).toBeNull();
});

test('"Re-check face" appears over a candidate and ignores a tap that was meant for her', async () => {
  acceptGrant({verified: true, reAuthToken: 'good', expiresIn: 300});
  await openBallot();
  expect(screen.queryByRole('link', {name: 'Re-check face'})).toBeNull();
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 90_000});
  document.dispatchEvent(new Event('visibilitychange'));
  const link = await screen.findByRole('link', {name: 'Re-check face'});
  const takesTap = () => {
    const {left, top} = link.getBoundingClientRect();
    return link.contains(document.elementFromPoint(left + 10, top + 10));
  };
  expect(takesTap()).toBe(false);
  await expect.poll(takesTap).toBe(true);
});

test('at the end of a ranked ballot, "Undo last" moves no candidate under the finger', async () => {
  await openBallot('Candidate for Governor', ({candidates}) => {
    for (let number = 1; number <= 10; number += 1) candidates.push({...candidates[0]!, id: `${number}`});
  });
  const last = (await screen.findAllByRole('button', {name: /, not ranked$/})).at(-1)!;
  last.click();
  const undo = await screen.findByRole('button', {name: /^Undo last/});
  (await says('Your choice is never shown to officers.')).scrollIntoView();
  const {top} = last.getBoundingClientRect();
  undo.click();
  await waitFor(() => expect(undo.isConnected).toBe(false));
  expect(Math.abs(last.getBoundingClientRect().top - top)).toBeLessThan(24);
});

test('at the end of a ballot that asks for two ticks, the second doesn’t block a quick third', async () => {
  await openBallot('Candidate for Governor', election => {
    const {candidates, positions} = election;
    election.votingMethod = 'APPROVAL';
    Object.assign(positions[0]!, {minSelections: 2, maxSelections: 3});
    for (let number = 1; number <= 10; number += 1) candidates.push({...candidates[0]!, id: `${number}`});
  });
  await vi.waitUntil(() => screen.getAllByRole('checkbox').length > 10);
  (await says('Your choice is never shown to officers.')).scrollIntoView();
  // The guard learns how far the page is scrolled from an event that comes with the next frame.
  await new Promise(resolve => setTimeout(resolve, 100));
  const [first, second, third] = screen.getAllByRole('checkbox').slice(-3);
  first!.click();
  second!.click();
  await waitFor(() => expect(second!.ariaChecked).toBe('true'));
  expect(getComputedStyle(third!).pointerEvents).toBe('auto');
});

test('a ranked ballot is cast in the order of the taps, and a screen reader says that it is recorded', async () => {
  const cast = vi.spyOn(apiClient, 'castBallot');
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {election} = await openBallot('Candidate for Governor');
  const tap = async (name: string, choice: string) => {
    await press('button', new RegExp(`^${name}.*, not ranked$`));
    await screen.findByRole('button', {name: new RegExp(`^${name}.*, ${choice} choice$`)});
  };
  const [first, second, third] = election.candidates;
  await tap(third!.fullName, '1st');
  await tap(first!.fullName, '2nd');
  await tap(second!.fullName, '3rd');
  await press('button', new RegExp(`^${first!.fullName}.*, 2nd choice$`));
  await screen.findByRole('button', {name: new RegExp(`^${second!.fullName}.*, 2nd choice$`)});
  expect(announce).toHaveBeenLastCalledWith(`1. ${third!.fullName}, 2. ${second!.fullName}`);
  await press('button', 'Review and cast');
  await says(new RegExp(`^1. ${third!.fullName}`));
  await pressCast();
  await screen.findByRole('heading', {name: 'Your ballot is recorded'});
  const rankings = [third!, second!].map(({id}, index) => ({candidateId: id, rank: index + 1}));
  expect(cast.mock.calls[0]![1]).toEqual({
    rcvVotes: [{positionId: election.positions[0]!.id, rankings}],
    reAuthToken: 'good',
  });
  await waitFor(() => expect(announce).toHaveBeenCalledWith('Your ballot is recorded'));
});

test('a voter who has skipped a race reads which one is missing before she can go on to the review', async () => {
  await openBallot();
  await press('button', /^Secretary-General, position 3/);
  (await screen.findAllByRole('radio'))[1]!.click();
  await says('Party leader, position 1, not chosen yet');
});

test('a race with many candidates begins at its top and shows them all, and a mark on the last one is cast', async () => {
  const cast = vi.spyOn(apiClient, 'castBallot');
  await openBallot('Party leaders 2026', ({positions, candidates}) => {
    for (const {id} of positions.slice(0, 2)) {
      const sample = candidates.find(({positionId}) => positionId === id)!;
      for (let number = 1; number <= 20; number += 1) {
        candidates.push({...sample, id: `${id}-${number}`, fullName: `Candidate ${number}`});
      }
    }
  });
  const markLast = async () => {
    const last = await screen.findByRole('radio', {name: /^Candidate 20,/});
    last.scrollIntoView();
    last.click();
  };
  await markLast();
  await press('button', /^Next: /);
  const {top} = (await screen.findAllByRole('radio'))[0]!.getBoundingClientRect();
  expect(top).toBeGreaterThan(0);
  await markLast();
  await press('button', /^Next: /);
  (await screen.findAllByRole('radio'))[0]!.click();
  await press('button', 'Review and cast');
  await pressCast();
  await says('All 3 positions went in one ballot.');
  const marks = ['party-leader-20', 'deputy-leader-20', expect.any(String)];
  expect(cast.mock.calls[0]![1]).toMatchObject({votes: marks.map(candidateId => ({candidateId}))});
});

test('a race that needs several ticks says how many, and the voter sees this even at the end of a long list', async () => {
  await openBallot('Policy council', ({positions}) => Object.assign(positions[0]!, {minSelections: 2}));
  const boxes = await screen.findAllByRole('checkbox');
  await says('Position 1 · tick up to 3');
  await says('· 8 candidates');
  boxes.at(-1)!.scrollIntoView();
  boxes.at(-1)!.click();
  await says(/^1 of 3 ticked/);
  const {top, bottom} = (await says('Tick at least 2.')).getBoundingClientRect();
  expect([top > 0, bottom < window.innerHeight]).toEqual([true, true]);
  boxes.at(-2)!.click();
  await waitFor(() => expect(screen.queryByText('Tick at least 2.')).toBeNull());
});

test('when a full race refuses a tick, the voter sees why even at the end of a long list, and a screen reader says it each time', async () => {
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  await openBallot('Policy council');
  const boxes = await screen.findAllByRole('checkbox');
  boxes.at(-1)!.scrollIntoView();
  for (const box of boxes.slice(-4, -1)) {
    box.click();
    await waitFor(() => expect(box.getAttribute('aria-checked')).toBe('true'));
  }
  boxes.at(-1)!.click();
  const {top, bottom} = (await says('You can tick 3. Untick one first.')).getBoundingClientRect();
  expect([top > 0, bottom < window.innerHeight]).toEqual([true, true]);
  boxes[0]!.click();
  expect(announce.mock.calls).toEqual(Array(2).fill(['You can tick 3. Untick one first.']));
});

/** Casts a ballot that is recorded only after its request has timed out. `castOther` then casts a different one. */
async function castAndTimeOut() {
  const {server, election, record} = await openBallot('Candidate for Governor');
  const [first, second] = election.candidates.map(({id, positionId}) => ({
    rcvVotes: [{positionId, rankings: [{candidateId: id, rank: 1}]}],
  }));
  const ballotBox = memberBallotBox(election.id, 'good');
  const timeOutNextCast = () =>
    vi.spyOn(apiClient, 'castBallot').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  timeOutNextCast();
  expect(await ballotBox.cast(first!)).toMatchObject({state: 'notCast', mayComeLate: true});
  record('ABCD', Date.now());
  return {server, election, ballotBox, timeOutNextCast, castOther: () => ballotBox.cast(second!)};
}

test('a status request sent before the second cast doesn’t decide the second ballot’s outcome', async () => {
  const {server, election, ballotBox, castOther} = await castAndTimeOut();
  server.trouble('slow', {path: `/api/voting/${election.id}/status`, seconds: 1});
  const answer = ballotBox.checkAgain();
  const outcome = castOther();
  expect(await answer).toEqual({state: 'unknown'});
  expect(await outcome).toMatchObject({state: 'recorded', receipt: {warning: 'elections.ballot.earlierOne'}});
});

test('when neither of two different ballots got a response, the voter reads that either may be recorded', async () => {
  const {timeOutNextCast, castOther} = await castAndTimeOut();
  timeOutNextCast();
  expect(await castOther()).toMatchObject({receipt: {warning: 'elections.ballot.oneOfThem'}});
});

test('pressing "Vote" just after the ballot was recorded leads to the receipt, not through the checks', async () => {
  const {record, election, navigation, route} = await openBallot();
  navigation.resetRoot({routes: [{name: 'ElectionDetail', params: {id: election.id}}]});
  const vote = await screen.findByRole('button', {name: 'Re-check face and vote'});
  record('ABCD', Date.now());
  vote.click();
  await press('button', 'View your receipt');
  await waitFor(() => expect(route()?.name).toBe('Receipts'));
});

test('a late response to one member’s cast doesn’t mark the next member on this phone as having voted', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const {id, positions, candidates} = server.world.elections.find(
    ({title}) => title === 'Party leaders 2026',
  )!;
  server.world.recheckTokens.push({token: 'hers', memberId: profile.id, electionId: id, endsAt: Infinity});
  const votes = positions.map(({id: positionId}) => ({
    positionId,
    candidateId: candidates.find(candidate => candidate.positionId === positionId)!.id,
  }));
  const {result} = renderHook(useVoterRecords);
  server.trouble('slow', {path: `/api/voting/${id}/cast`, seconds: 1});
  const outcome = memberBallotBox(id, 'hers').cast({votes});
  await server.signInAs('esther');
  expect(await outcome).toMatchObject({state: 'recorded'});
  expect(result.current[id]?.participation).not.toBe('voted');
});
