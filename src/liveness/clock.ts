import {now} from '../core/clock';

/** Returns milliseconds that only ever go forward, for frames, moves and the recording. */
export const nowMs = () => performance.now();

/** Convert between `nowMs` and milliseconds since 1970 on the servers' clock (see `core/clock`). */
export const epochFromMono = (mono: number) => now() - (nowMs() - mono);
export const monoFromEpoch = (epoch: number) => nowMs() + (epoch - now());

export const sleep = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));
