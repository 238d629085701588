import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import type {SampleName} from '../../server/sample/people';
import {practice} from '../../server/testing';
import {quickRetries} from '../elections/testing';
import type {ScreenRoutes} from './routes';
import {openScreen, says} from './testing';

const PAGES = [
  ['EventsList', 'omondi', '/api/events', 'Events did not load', /^Town hall/],
  ['Give', 'omondi', '/api/fundraising', "Couldn't load the appeals", /^Pay /],
  ['KYCHome', 'brian', '/api/verification', "Couldn't check your progress", 'Fill in your details'],
  ['AgentHome', 'amina', '/api/monitoring', /load/, /Kangemi/],
  ['CanvassHome', 'omondi', '/api/canvass', /load/, /done · /],
] as const satisfies [keyof ScreenRoutes, SampleName, string, string | RegExp, string | RegExp][];

test.each(PAGES)(
  '%s, which couldn’t load, loads by itself once the server is back',
  async (name, member, path, failedText, loadedText) => {
    const server = practice();
    await server.signInAs(member);
    quickRetries();
    server.trouble('503', {path, times: 999});
    openScreen(name);
    await says(failedText);
    server.endTrouble();
    await screen.findAllByText(loadedText);
    expect(screen.queryByText(failedText)).toBeNull();
  },
);
