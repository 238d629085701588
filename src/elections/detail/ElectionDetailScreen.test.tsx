import {test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';

test('the page of one election shows nothing of it any more once it is led to another', async () => {
  const server = practice();
  await server.signInAs('amina');
  const idOf = (title: string) => server.world.elections.find(known => known.title === title)!.id;
  const {navigation} = openScreen('ElectionDetail', {id: idOf('Party leaders 2026')});
  await says('Re-check face and vote');
  // She has voted in this one, and it can't be read.
  const id = idOf('Elders’ council');
  server.trouble('503', {path: `/api/elections/${id}`, times: 99});
  navigation.navigate('ElectionDetail', {id});
  await says("Couldn't load this election");
});
