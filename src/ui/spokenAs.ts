/**
 * Makes a group one element for screen readers, which say the label in place of what is inside.
 * Without a label they read the contents as they stand.
 */
export const spokenAs = (label: string | undefined) =>
  label ? ({accessibilityRole: 'image', accessibilityLabel: label} as const) : undefined;

/** For drawings: without a label they are decoration, which screen readers skip. */
export const spokenDrawing = (label: string | undefined) => spokenAs(label) ?? {'aria-hidden': true};
