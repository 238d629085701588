const SIDE = 21;
const FINDER = 7;

const fnv1a = (text: string) => {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
};

/** Returns a function that gives fractions from 0 to 1, in the same order for the same seed on every phone. */
function fractionsFrom(seed: string) {
  let state = fnv1a(seed) & 0x7fffffff;
  return () => {
    // `*` would lose the last digits of the product, on which all later fractions depend.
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
  // The light ring: a hole in the square above.
  `M${x + 1} ${y + 1}v5h5v-5z`,
  `M${x + 2} ${y + 2}h3v3h-3z`,
];

/**
 * Returns the path of a pattern that looks like a QR code of 21 by 21 squares, always the same for one seed. It holds
 * no data and can't be scanned.
 */
export function qrModulesPath(seed: string) {
  const nextFraction = fractionsFrom(seed);
  const squares = [...finder(0, 0), ...finder(SIDE - FINDER, 0), ...finder(0, SIDE - FINDER)];
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      if (!isInFinder(x, y) && nextFraction() < 0.48) squares.push(`M${x} ${y}h1v1h-1z`);
    }
  }
  return squares.join(' ');
}
