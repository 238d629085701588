/** The language of the page, which screen readers pronounce it in and the platform's own few texts follow. */
export const pageLanguage = () => (document.documentElement.lang === 'sw' ? 'sw' : 'en');

export function setPageLanguage(language: string) {
  document.documentElement.lang = language;
}
