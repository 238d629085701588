/** For drawings and badges: without a label they are decoration, which screen readers skip. */
export const spokenDrawing = (label: string | undefined) =>
  label ? ({accessibilityRole: 'image', accessibilityLabel: label} as const) : {'aria-hidden': true};
