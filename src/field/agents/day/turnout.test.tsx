import {cleanup, screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {hears, openApp, openScreen, press, says} from '../../../app/testing';
import {enqueue, listMyJobs, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {turnoutJob} from '../jobs';
import {agent, postingId} from '../testing';

const expectInView = (name: string) =>
  expect.element(page.getByLabelText(name, {exact: true})).toBeInViewport({ratio: 1});

test('each number typed on the pad or a keyboard is in view and announced, also after another was sent', async () => {
  await page.viewport(360, 560);
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  openScreen('AgentTurnout');
  await press('button', '2');
  await hears('2 voters');
  await userEvent.keyboard('19{Backspace}4');
  await hears('214 voters');
  await press('button', 'Send');
  await hears('214 voters. Received');
  await expectInView('214 voters. Received');

  await userEvent.keyboard('26');
  await expectInView('26 voters');
  // If a key of the pad had the focus, Enter would press that key.
  (document.activeElement as HTMLElement).blur();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => listMyJobs('mon.turnout').map(({fields}) => fields.votersSoFar)).toEqual([26, 214]);
});

test('a turnout that waits for signal isn’t called sent, also when the page is opened again', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});
  openScreen('AgentTurnout');
  await press('button', '7');
  await press('button', 'Send');
  await says('No signal yet. It sends by itself.');
  expect(screen.queryByText(/^Last sent: 7 /)).toBeNull();

  cleanup();
  openScreen('AgentTurnout');
  await screen.findByRole('button', {name: '7'});
  expect(screen.queryByText(/^Last sent: 7 /)).toBeNull();
});

test.each([560, 640, 720])('on a screen %i points high, every key of the pad is in view', async height => {
  await page.viewport(360, height);
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('button', 'Agent mode');
  await press('button', /^Turnout, /);
  await expect.element(page.getByLabelText('0', {exact: true})).toBeInViewport({ratio: 0.8});
});

test('once a refused turnout is corrected, home no longer says that a report was refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const turnout = turnoutJob('general-election', {postingId, votersSoFar: 9999, at: ''}, 'Hall');
  await enqueue(turnout, currentOwner());
  await retryNow();
  const {navigation} = openScreen('AgentHome');
  await screen.findByRole('button', {name: /^Sending.* 1 refused$/});
  navigation.navigate('AgentTurnout');
  await press('button', '9');
  await press('button', 'Send');
  navigation.goBack();
  await screen.findByRole('button', {name: 'Sending, All sent'});
});

test('an agent who quickly types another number after a refused turnout loses no digit', async () => {
  await page.viewport(360, 560);
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('button', 'Agent mode');
  await press('button', /^Turnout, /);
  server.trouble('403', {path: '/api/monitoring'});
  await press('button', '9');
  await press('button', 'Send');
  await screen.findByLabelText(/^9 voters. Not accepted. \w/);
  // A reason of several lines moves the number pad, which then ignores taps for a moment.
  await new Promise(resolve => setTimeout(resolve, 500));
  const keys = ['1', '9', '2'].map(name => screen.getByRole('button', {name}).getBoundingClientRect());
  for (const {x, y} of keys) {
    (document.elementFromPoint(x + 20, y + 20) as HTMLElement).click();
    await new Promise(resolve => setTimeout(resolve, 100));
  }
  await screen.findByLabelText('192 voters');
  await expect.element(page.getByLabelText('0', {exact: true})).toBeInViewport({ratio: 0.8});
});
