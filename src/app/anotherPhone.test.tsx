import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {sampleId} from '../../server/sample/people';
import {practice} from '../../server/testing';
import type {World} from '../../server/world';
import {useAgentStore} from '../field/agents/agentStore';
import {LOCATION_EXPLAINED_KEY} from '../field/agents/day/locationExplanationReaders';
import {AsyncStorage} from '../platform/AsyncStorage';
import type {ScreenRoutes} from './routes';
import {openScreen} from './testing';

const memberId = sampleId('amina');
const at = new Date().toISOString();

const pages: [keyof ScreenRoutes, before: RegExp, happensElsewhere: (world: World) => void, after: RegExp][] =
  [
    [
      'AgentCheckIn',
      /^Opened/,
      ({agentCheckIns}) => {
        const checkIn = {kind: 'OPENED', at, lat: null, lng: null};
        agentCheckIns.push({...checkIn, postingId: 'post-amina-general-election'});
      },
      /^Opened.* Sent /,
    ],
    [
      'PersonalInfo',
      /254700000001/,
      ({members}) => {
        members.find(({profile}) => profile.id === memberId)!.profile.phone = '+254711222333';
      },
      /254711222333/,
    ],
    [
      'Receipts',
      /Elders’ council/,
      ({votes, elections}) => {
        const {id, positions} = elections.find(({title}) => title === 'Candidate for Governor')!;
        votes.push({electionId: id, memberId, positionId: positions[0]!.id, receiptHash: 'ABCD', castAt: at});
      },
      /Candidate for Governor/,
    ],
  ];

test.each(pages)('a member who returns to %s sees what she did on another phone', async (...page) => {
  const [name, before, happensElsewhere, after] = page;
  const {world, signInAs} = practice();
  await signInAs('amina');
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, JSON.stringify([memberId]));
  await useAgentStore.getState().load();
  openScreen(name);
  const shows = (words: RegExp) =>
    screen.queryAllByText(words).length + screen.queryAllByLabelText(words).length > 0;
  await expect.poll(() => shows(before)).toBe(true);
  // Wait until the page's first requests have been answered.
  await new Promise(resolve => setTimeout(resolve, 500));
  happensElsewhere(world);
  // A page reuses its last responses for a while. Let more time than that pass.
  vi.setSystemTime(Date.now() + 60_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => shows(after)).toBe(true);
});
