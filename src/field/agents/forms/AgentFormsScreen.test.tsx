import {cleanup, screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../../server/testing';
import {openScreen, press, says} from '../../../app/testing';
import {listMyJobs} from '../../../core/queue/jobQueue';
import {agent, postingId} from '../testing';
import {sendColleaguesPhoto, sendFormPhoto, typeMnaNumbers} from './testing';

test('an agent with two posts at one station sees each of its forms once', async () => {
  const {signInAs, world} = practice();
  world.postings.push({...world.postings.find(({id}) => id === postingId)!, id: 'post-relief'});
  await signInAs('amina');
  await agent().load();
  openScreen('AgentForms');
  await screen.findByRole('button', {name: /34A, President/});
});

test('an agent whose photo was replaced finds the colleague’s form in the list', async () => {
  const server = practice();
  await server.signInAs('amina');
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await typeMnaNumbers();
  await press('button', 'Send numbers');
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'received'}]);
  cleanup();

  const newer = await sendColleaguesPhoto(server);
  openScreen('AgentForms');
  await press('button', /35A, MP/);
  await says('Type the numbers');
  cleanup();
  newer.decided = 'REJECTED';
  openScreen('AgentForms');
  await press('button', /35A, MP/);
  await says('The station’s stamp is not in the photo.');
});
