import type {World} from '../world';

export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** Returns the practice server's time, which tests can move ahead. */
export const nowIn = (world: World) => Date.now() + world.aheadMs;

export const isoNow = (world: World, laterMs = 0) => new Date(nowIn(world) + laterMs).toISOString();

/** Returns a date whose UTC fields tell the day and hour in Kenya, which is three hours ahead. */
export const kenyanTime = (time: number) => new Date(time + 3 * HOUR);
