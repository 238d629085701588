// Converts between numbers and their 16-bit form, in which the files of this folder keep weights.

/** @param {number} bits */
export function fromHalf(bits) {
  const exponent = (bits >> 10) & 31;
  const size = exponent ? 2 ** (exponent - 15) * (1 + (bits & 1023) / 1024) : (bits & 1023) * 2 ** -24;
  return bits & 0x8000 ? -size : size;
}

/** @param {number} value */
export function toHalf(value) {
  const bits = new Uint32Array(Float32Array.of(value).buffer)[0] ?? 0;
  const sign = (bits >>> 16) & 0x8000;
  const exponent = ((bits >>> 23) & 255) - 112;
  const rest = bits & 0x7fffff;
  if (exponent > 0) return sign | (((exponent << 10) | (rest >> 13)) + ((rest >> 12) & 1));
  const shift = 14 - exponent;
  return shift > 24 ? sign : sign | (((rest | 0x800000) + (1 << (shift - 1))) >> shift);
}
