export const Vibration = {
  /** A list begins with a wait, as on a phone; browsers begin with a buzz. */
  vibrate(pattern: number | number[] = 400) {
    navigator.vibrate?.(Array.isArray(pattern) ? [0, ...pattern] : pattern);
  },
  cancel() {
    navigator.vibrate?.(0);
  },
};
