/** Measures how long each part of a step took, for the step's record. */
export function phaseTimer(start = Date.now()) {
  const laps: Record<string, number> = {};
  let mark = start;
  let idleMs = 0;
  /** Returns the time since the last call; never below zero, even if the phone's clock is set back. */
  const sinceMark = () => {
    const now = Date.now();
    const passed = Math.max(0, now - mark);
    mark = now;
    return passed;
  };
  return {
    /** Ends a part. Parts with the same name add up. */
    lap(name: string) {
      const passed = sinceMark();
      laps[name] = (laps[name] ?? 0) + passed;
      return passed;
    },
    /** Leaves out the time since the last part ended: it counts neither for a part nor for the total. */
    idle() {
      idleMs += sinceMark();
    },
    done: (): Record<string, number> => ({...laps, totalMs: Math.max(0, Date.now() - start - idleMs)}),
  };
}
export type PhaseTimer = ReturnType<typeof phaseTimer>;
