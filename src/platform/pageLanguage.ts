/** Returns the page's language. Screen readers pronounce the page in it, and this folder's own few texts are in it. */
export const pageLanguage = () => (document.documentElement.lang === 'sw' ? 'sw' : 'en');

export function setPageLanguage(language: string) {
  document.documentElement.lang = language;
}
