const SIDE = 21;
const FINDER = 7;

const fnv1a = (text: string) => {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
};

/** Fractions from 0 to 1 that are the same for the same seed on every phone. */
function fractionsFrom(seed: string) {
  let state = fnv1a(seed) & 0x7fffffff;
  return () => {
    // Plain multiplication would lose the low digits, which decide all that follows.
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return state / 2 ** 31;
  };
}

const isInFinder = (x: number, y: number) => {
  const atLeft = x < FINDER;
  const atTop = y < FINDER;
  return (atLeft && atTop) || (x >= SIDE - FINDER && atTop) || (atLeft && y >= SIDE - FINDER);
};

const finder = (x: number, y: number) => [
  `M${x} ${y}h7v7h-7z`,
  // Drawn the other way round, for the light ring.
  `M${x + 1} ${y + 1}v5h5v-5z`,
  `M${x + 2} ${y + 2}h3v3h-3z`,
];

/**
 * The path of a pattern that looks like a QR code on a grid of 21 by 21, always the same for one seed.
 * It says nothing and can't be scanned.
 */
export function qrModulesPath(seed: string) {
  const draw = fractionsFrom(seed);
  const squares = [...finder(0, 0), ...finder(SIDE - FINDER, 0), ...finder(0, SIDE - FINDER)];
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      if (!isInFinder(x, y) && draw() < 0.48) squares.push(`M${x} ${y}h1v1h-1z`);
    }
  }
  return squares.join(' ');
}
