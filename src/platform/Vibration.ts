export const Vibration = {
  /** React Native's patterns begin with a pause, the browser's with a vibration, hence the 0. */
  vibrate(pattern: number | number[] = 400) {
    navigator.vibrate?.(Array.isArray(pattern) ? [0, ...pattern] : pattern);
  },
};
