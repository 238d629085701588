import type {Challenge} from '../engine/challenges';
import type {EngineView} from '../engine/records';

export const RING_ORDER = ['LEFT', 'RIGHT', 'UP', 'DOWN'] as const satisfies Challenge[];
export type RingDirection = (typeof RING_ORDER)[number];

/** Where each arc lies on the screen, in degrees: 0 is right, 90 is down. */
export const ANGLES: Record<RingDirection, number> = {RIGHT: 0, DOWN: 90, LEFT: 180, UP: 270};

export type MoveState = 'active' | 'done' | 'todo';

export interface RingArc {
  dir: RingDirection;
  state: MoveState;
  fill: number;
}

const stateOf = (view: EngineView, challenge: Challenge, live: boolean): MoveState => {
  if (live && view.phase === 'challenge' && view.current === challenge) return 'active';
  return view.moves[challenge].done ? 'done' : 'todo';
};

/** Returns an arc for each direction in which the member is asked to move her head. */
export function ringArcs(view: EngineView | null, live: boolean): RingArc[] {
  if (!view) return [];
  return RING_ORDER.filter(dir => view.challenges.includes(dir)).map(dir => {
    const state = stateOf(view, dir, live);
    return {dir, state, fill: state === 'active' ? view.moves[dir].fill : Number(state === 'done')};
  });
}

/** Returns how to show the blink; null if none is asked for. */
export const blinkCue = (view: EngineView | null, live: boolean): MoveState | null =>
  view?.challenges.includes('BLINK') ? stateOf(view, 'BLINK', live) : null;

/** Returns each move with how its chip looks. */
export const moveChipStates = (
  challenges: readonly Challenge[],
  passed: readonly boolean[],
  activeIndex: number | null,
): {challenge: Challenge; state: MoveState | 'skipped'}[] =>
  challenges.map((challenge, i) => {
    if (passed[i]) return {challenge, state: 'done'};
    if (i === activeIndex) return {challenge, state: 'active'};
    return {challenge, state: i < (activeIndex ?? 0) ? 'skipped' : 'todo'};
  });

/** Returns a point on a circle. */
export function onCircle(cx: number, cy: number, r: number, degrees: number): [x: number, y: number] {
  const angle = (degrees * Math.PI) / 180;
  return [cx + r * Math.cos(angle), cy + r * Math.sin(angle)];
}

export function arcPath(cx: number, cy: number, r: number, from: number, to: number): string {
  const point = (degrees: number) =>
    onCircle(cx, cy, r, degrees)
      .map(x => x.toFixed(2))
      .join(' ');
  return `M ${point(from)} A ${r} ${r} 0 ${to - from > 180 ? 1 : 0} 1 ${point(to)}`;
}
