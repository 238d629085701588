import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {openScreen} from '../../app/testing';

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
