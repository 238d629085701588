import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {addMessage} from '../../../server/messaging/conversations';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';

test('the desk’s list shows who wrote, also when two members write about the same thing', async () => {
  const {world, signInAs} = practice();
  const esther = await signInAs('esther');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.desk)!;
  const id = 'another';
  world.conversations.push({...conversation, id, peopleIds: [esther.profile.id]});
  world.chatMessages.push({...world.chatMessages.at(-1)!, id, conversationId: id});
  await signInAs('khadija');
  openScreen('ChatStaff');
  await screen.findByRole('button', {name: /My branch\. Amina Wekesa Barasa\. /});
  expect(screen.getByRole('button', {name: /My branch\. Esther Moraa Nyaboke\. /})).toBeTruthy();
});

test('“Waiting” no longer lists a question that a colleague has answered, and “Desk” says who has', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  const khadija = await signInAs('khadija');
  await signInAs('nekesa');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.desk)!;
  addMessage(world, conversation, amina, {body: 'And where do I vote?'});
  openScreen('ChatStaff');
  await press('radio', 'Waiting');
  await screen.findByRole('button', {name: /^1 new\. My branch\./});
  expect(screen.queryByRole('button', {name: /Your member card/})).toBeNull();
  addMessage(world, conversation, khadija, {body: 'In Kondele.'});
  document.dispatchEvent(new Event('visibilitychange'));
  await says('All read');
  await press('radio', 'Desk');
  await screen.findByRole('button', {
    name: /^My branch\. Amina Wekesa Barasa\. Khadija [\w ]+: In Kondele\./,
  });
});
