/** Returns the props of a drawing or badge for screen readers. Without a label it is decoration, which they skip. */
export const imageAccessibility = (label: string | undefined) =>
  label ? ({accessibilityRole: 'image', accessibilityLabel: label} as const) : {'aria-hidden': true};
