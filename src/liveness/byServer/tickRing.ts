/** The ring of ticks that fill as the member's head follows a dot. Tick 0 is at the top; they go clockwise. */
export const RING_TICKS = 48;
export const TICKS_NEEDED = 40;
/** A single frame may fill many ticks. Only this many frames prove that the head really went round. */
const MIN_FILLING_FRAMES = 8;
const MIN_MAGNITUDE = 0.04;
const FILL_REACH_TICKS = 6;
const FILL_ANGLE_DEG = 45;

export interface TickRing {
  filled: boolean[];
  /** The tick at which the dot is. */
  target: number;
  fillingFrames: number;
}

/** What the server saw in a frame. Angles go clockwise from the top, like the ticks. */
export interface FrameAnswer {
  angle: number;
  magnitude: number;
  isWarmUp: boolean;
}

export const emptyRing = (): TickRing => ({
  filled: Array(RING_TICKS).fill(false),
  target: 0,
  fillingFrames: 0,
});

export const angleOf = (tick: number) => tick * (360 / RING_TICKS);
export const directionOf = (tick: number) => ['UP', 'RIGHT', 'DOWN', 'LEFT'][Math.floor(angleOf(tick) / 90)]!;
export const countFilled = ({filled}: TickRing) => filled.filter(Boolean).length;

function circularDistance(a: number, b: number): number {
  const d = Math.abs(a - b) % 360;
  return d > 180 ? 360 - d : d;
}

/** Returns the ring after a frame that was taken with the dot at `target`; the same object if no tick was filled. */
export function fillTicks(
  ring: TickRing,
  target: number,
  {angle, magnitude, isWarmUp}: FrameAnswer,
): TickRing {
  if (isWarmUp || magnitude < MIN_MAGNITUDE) return ring;
  const reached = Array.from(
    {length: 2 * FILL_REACH_TICKS + 1},
    (_, i) => (target + i - FILL_REACH_TICKS + RING_TICKS) % RING_TICKS,
  ).filter(tick => !ring.filled[tick] && circularDistance(angle, angleOf(tick)) <= FILL_ANGLE_DEG);
  if (!reached.length) return ring;
  const filled = ring.filled.map((wasFilled, tick) => wasFilled || reached.includes(tick));
  const fromTarget = Array.from({length: RING_TICKS}, (_, i) => (target + i) % RING_TICKS);
  const next = fromTarget.find(tick => !filled[tick]) ?? target;
  return {filled, target: next, fillingFrames: ring.fillingFrames + 1};
}

/** True once the head has gone round. A full ring always counts: no further frame could fill a tick. */
export const isRingComplete = (ring: TickRing) =>
  countFilled(ring) === RING_TICKS ||
  (countFilled(ring) >= TICKS_NEEDED && ring.fillingFrames >= MIN_FILLING_FRAMES);
