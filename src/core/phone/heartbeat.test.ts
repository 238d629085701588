import {beforeEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {DeviceInfo} from '../../platform/DeviceInfo';
import {getDeviceId, sendHeartbeat} from './heartbeat';

const MINUTE = 60_000;
const HEARTBEAT = '/api/public/app/devices/heartbeat';
const later = (ms: number) => vi.setSystemTime(Date.now() + ms);

// Each test begins a day after the one before: an earlier heartbeat would otherwise suppress the next.
let days = 0;
beforeEach(() => {
  days += 1;
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + days * 24 * 60 * MINUTE});
});

test('an installation keeps its id', async () => {
  const [id, same] = await Promise.all([getDeviceId(), getDeviceId()]);
  expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  expect(same).toBe(id);
});

test('a heartbeat is sent at most every six hours, unless it is forced', async () => {
  const {requestsTo} = practice();
  expect(await sendHeartbeat()).toBe(true);
  later(6 * 60 * MINUTE - 1);
  expect(await sendHeartbeat()).toBe(false);
  expect(await sendHeartbeat({force: true})).toBe(true);
  later(6 * 60 * MINUTE);
  expect(await sendHeartbeat()).toBe(true);
  expect(requestsTo(HEARTBEAT)).toHaveLength(3);
});

test('after a failure the next heartbeat is sent five minutes later', async () => {
  const {trouble} = practice();
  trouble('503');
  expect(await sendHeartbeat()).toBe(false);
  later(5 * MINUTE - 1);
  expect(await sendHeartbeat()).toBe(false);
  later(1);
  expect(await sendHeartbeat()).toBe(true);
});

test('a heartbeat has what the phone reports about itself, and leaves out the rest', async () => {
  const {requestsTo} = practice();
  vi.spyOn(DeviceInfo, 'getSystemVersion').mockResolvedValue('13'.padEnd(70, '.1'));
  vi.spyOn(DeviceInfo, 'getModel').mockResolvedValue('  ');
  vi.spyOn(DeviceInfo, 'getManufacturer').mockReturnValue('Unknown' as never);
  await sendHeartbeat({force: true});
  expect(requestsTo(HEARTBEAT)[0]!.body).toEqual({
    deviceId: await getDeviceId(),
    platform: 'ANDROID',
    osVersion: '13'.padEnd(60, '.1'),
    appVersionName: expect.any(String),
    appVersionCode: expect.any(Number),
  });
});
