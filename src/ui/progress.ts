/** The fraction that a bar or a ring shows: from 0 to 1, and 0 for what is no number. */
export const fractionOf = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : 0;

/** How screen readers hear a fraction. */
export const percentDone = (fraction: number) =>
  ({
    accessible: true,
    accessibilityRole: 'progressbar',
    accessibilityValue: {min: 0, max: 100, now: Math.round(fraction * 100)},
  }) as const;
