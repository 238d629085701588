import type {PushData} from '../../core/push/push';
import {asText} from '../../core/readers';

type Target =
  | {screen: 'EventPass' | 'EventOne'; params: {eventId: string}}
  | {screen: 'TeamShifts' | 'MyShifts'; params?: undefined};

/** Returns where a notification about events or volunteering leads; null for all others. */
export function eventsPushTarget(push: PushData): Target | null {
  const screen = asText(push.screen);
  const eventId = typeof push.eventId === 'string' ? push.eventId : '';
  if (eventId && screen === 'event.pass') return {screen: 'EventPass', params: {eventId}};
  if (eventId && screen === 'event') return {screen: 'EventOne', params: {eventId}};
  if (screen.startsWith('volunteer.lead')) return {screen: 'TeamShifts'};
  return screen.startsWith('volunteer') ? {screen: 'MyShifts'} : null;
}
