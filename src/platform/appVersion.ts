/**
 * The version is written in the page, so that a new number doesn't change the scripts, which phones would load again.
 */
const inPage = document.querySelector<HTMLMetaElement>('meta[name="version"]')?.content;
const [name = '', buildNumber] = (inPage ?? (import.meta.env.DEV ? __APP_VERSION__ : '')).split(' ');

/** The version's name, such as 2.3.1, and the build's own number where it was given one. */
export const appVersion = {name, buildNumber};
