/** Returns the fraction that a bar or a ring shows, from 0 to 1. Anything that isn't a number gives 0. */
export const fractionOf = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : 0;

/** Returns the props that make screen readers read a fraction as a percentage. */
export const progressAccessibility = (fraction: number) =>
  ({
    accessible: true,
    accessibilityRole: 'progressbar',
    accessibilityValue: {min: 0, max: 100, now: Math.round(fraction * 100)},
  }) as const;
