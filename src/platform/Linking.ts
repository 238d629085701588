import {Alert} from './Alert';
import {isWebKit} from './isWebKit';
import {pageLanguage} from './pageLanguage';

/** Links to pages, calls, messages and maps. Anything else, such as a script, is refused. */
const LINKS = /^(https?|tel|sms|mailto|geo):/i;
const isPage = (url: string) => /^http/i.test(url);

/** Rewrites links for iPhones, which don't know "geo:" and expect the text of an SMS after "&". */
const forIPhone = (url: string) =>
  url.replace(/^geo:([-\d.,]+).*?(?:\((.*)\))?$/, 'maps://?ll=$1&q=$2').replace(/^(sms:[^?]*)\?/, '$1&');

const whereToAllow = {
  en: {
    title: 'Where to allow it',
    tab: 'Tap the sign beside the web address, then “Permissions”. When you have allowed it, come back here.',
    elsewhere:
      'Can’t find it? Perhaps another app is showing this page. Then open it in your browser, from that app’s menu.',
    installed:
      'Hold the Quillmere icon on your home screen, then tap “Site settings”. When you have allowed it, come back here.',
    iPhonesTab:
      'Tap the sign beside the web address, then “Website Settings”. When you have allowed it, load this page again.',
    iPhonesInstalled: 'Close Quillmere completely and open it again. Then allow it when the phone asks.',
  },
  sw: {
    title: 'Mahali pa kuruhusu',
    tab: 'Bonyeza alama iliyo kando ya anwani ya tovuti, kisha “Ruhusa”. Ukisharuhusu, rudi hapa.',
    elsewhere:
      'Huipati? Huenda programu nyingine inaonyesha ukurasa huu. Basi ufungue kwenye kivinjari chako, kupitia menyu ya programu hiyo.',
    installed:
      'Shikilia aikoni ya Quillmere kwenye skrini ya kwanza ya simu, kisha ubonyeze “Mipangilio ya tovuti”. Ukisharuhusu, rudi hapa.',
    iPhonesTab:
      'Bonyeza alama iliyo kando ya anwani ya tovuti, kisha “Website Settings”. Ukisharuhusu, pakia ukurasa huu upya.',
    iPhonesInstalled: 'Funga Quillmere kabisa kisha uifungue tena. Simu ikiuliza, ruhusu.',
  },
};

export const Linking = {
  /** Opens a page in a new tab, or passes the link to the phone's own app for it. */
  async openURL(url: string) {
    if (!LINKS.test(url)) throw new Error('This kind of link can’t be opened.');
    if (isPage(url) && navigator.userActivation?.isActive === false) {
      throw new Error('The browser opens a page only right after a touch.');
    }
    const link = document.createElement('a');
    link.href = isWebKit() ? forIPhone(url) : url;
    link.rel = 'noopener noreferrer';
    if (isPage(url)) link.target = '_blank';
    link.click();
  },

  /** Tells the member where the browser's settings are, because no page can open them. */
  async openSettings() {
    const {title, ...where} = whereToAllow[pageLanguage()];
    const isInstalled = matchMedia('(display-mode: standalone)').matches;
    const [tab, installed] = isWebKit()
      ? [where.iPhonesTab, where.iPhonesInstalled]
      : [where.tab, where.installed];
    Alert.alert(title, isInstalled ? installed : `${tab}\n\n${where.elsewhere}`, null, {cancelable: true});
  },
};
