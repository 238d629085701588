/** Random numbers that are the same in every run with the same seed. */
let state = 0;

export function seedRandom(seed) {
  state = (seed * 7919) >>> 0;
}

function random() {
  state = (state + 0x6d2b79f5) | 0;
  let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
  mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
}

export const between = (low, high) => low + random() * (high - low);
export const wholeNumber = (low, high) => Math.floor(between(low, high + 1));
export const pick = list => list[wholeNumber(0, list.length - 1)];
export const digits = length => Array.from({length}, () => wholeNumber(0, 9)).join('');
export const happens = share => random() < share;
