/** The page says which version it is, so that the scripts needn't change with every new number. */
const inPage = document.querySelector<HTMLMetaElement>('meta[name="version"]')?.content;
const [name = '', buildNumber] = (inPage ?? (import.meta.env.DEV ? __APP_VERSION__ : '')).split(' ');

/** The version's name, such as 2.3.1, and the build's own number where it was given one. */
export const appVersion = {name, buildNumber};
