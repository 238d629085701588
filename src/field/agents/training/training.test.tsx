import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {TRAINING} from '../../../../server/monitoring/postings';
import {practice} from '../../../../server/testing';
import {openScreen, press, says} from '../../../app/testing';
import {agent, returnToApp} from '../testing';

test('an agent who goes back while her quiz is being marked still sees her score', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await agent().load();
  openScreen('AgentTraining');
  await press('button', 'Start');
  for (const _ of TRAINING.modules) await press('button', /^(Next|Start the quiz)$/);
  server.trouble('slow', {path: '/api/monitoring/elections'});
  for (const {options, correctOption} of TRAINING.quiz) await press('button', options[correctOption]!);
  await says('Sending…');
  await press('button', 'Back');
  await says('Learn the day');
  await says('100%');
  await expect.poll(() => agent().me?.agent?.trainingScore).toBe(100);
});

test('if the organisation has no training for its agents, the page says so until the agent returns and there is one', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await agent().load();
  server.trouble('403', {path: '/api/monitoring/elections', times: Number.POSITIVE_INFINITY});
  openScreen('AgentTraining');
  await says(/^Your organisation has not switched this on/);
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
  server.endTrouble();
  returnToApp();
  await screen.findByRole('button', {name: 'Start'});
});
