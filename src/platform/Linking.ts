import {Alert} from './Alert';
import {pageLanguage} from './pageLanguage';

/** Pages, calls, messages and maps. Anything else, such as a script, is not a link. */
const LINKS = /^(https?|tel|sms|mailto|geo):/i;
const isPage = (url: string) => /^http/i.test(url);

const whereToAllow = {
  en: {
    title: 'Where to allow it',
    tab: 'Tap the sign beside the web address, then “Permissions”. When you have allowed it, come back here.',
    installed:
      'Hold the Quillmere icon on your home screen, then tap “Site settings”. When you have allowed it, come back here.',
  },
  sw: {
    title: 'Mahali pa kuruhusu',
    tab: 'Bonyeza alama iliyo kando ya anwani ya tovuti, kisha “Ruhusa”. Ukisharuhusu, rudi hapa.',
    installed:
      'Shikilia aikoni ya Quillmere kwenye skrini ya kwanza ya simu, kisha ubonyeze “Mipangilio ya tovuti”. Ukisharuhusu, rudi hapa.',
  },
};

export const Linking = {
  canOpenURL: async (url: string) => LINKS.test(url),

  /** Opens a page beside the app, or hands the link to the phone's own app for it. */
  async openURL(url: string) {
    if (!LINKS.test(url)) throw new Error('This kind of link can’t be opened.');
    if (isPage(url) && navigator.userActivation?.isActive === false) {
      throw new Error('The browser opens a page only right after a touch.');
    }
    const link = document.createElement('a');
    link.href = url;
    link.rel = 'noopener noreferrer';
    if (isPage(url)) link.target = '_blank';
    link.click();
  },

  /** No page can open the browser's settings, so the member learns where they are. */
  async openSettings() {
    const {title, tab, installed} = whereToAllow[pageLanguage()];
    const isInstalled = matchMedia('(display-mode: standalone)').matches;
    Alert.alert(title, isInstalled ? installed : tab, null, {cancelable: true});
  },

  // The app is never started by a link into it.
  getInitialURL: async () => null,
  addEventListener: () => ({remove() {}}),
};
