import type {AlertButton, AlertOptions} from 'react-native';
import './Alert.css';
import {BackHandler} from './BackHandler';
import {type PageMemory, pageInFront} from './focus/pageFocus';
import {letPressesBy} from './letPressesBy';
import {pageLanguage} from './pageLanguage';
import {holdBelow, SEEN_SOON_MS, takesItsPlace} from './secondPress';

interface Message {
  title: string;
  text: string;
  buttons: AlertButton[];
  options: AlertOptions;
  /** The page that asks; null for what belongs to none. */
  page: PageMemory | null;
}

const OKAY = {en: 'OK', sw: 'Sawa'};

let waiting: Message[] = [];
let isShowing = false;
let shown: {message: Message; end: () => void} | null = null;

/**
 * Shown above everything, also above modals, one after the other. What only tells something outlives the page that
 * raised it; what leaves a choice is a question, and goes with its page. With `onDismiss` it's the app's own, and awaits
 * an answer in any case.
 */
export const Alert = {
  /** Gives what takes the message back, which an effect can give in turn: it then goes with what it was about. */
  alert(title: string, text?: string | null, buttons?: AlertButton[] | null, options?: AlertOptions | null) {
    const message = {
      title,
      text: text ?? '',
      buttons: buttons?.length ? buttons : [{}],
      options: options ?? {},
      page: buttons && buttons.length > 1 && !options?.onDismiss ? pageInFront() : null,
    };
    waiting.push(message);
    if (!isShowing) void showAll();
    return () => takeBack(other => other === message);
  },
};

/** The page has gone, or another one covers it. */
export const pageHasGone = (page: PageMemory) => takeBack(message => message.page === page);

function takeBack(isMeant: (message: Message) => boolean) {
  waiting = waiting.filter(message => !isMeant(message));
  if (!shown || !isMeant(shown.message)) return;
  shown.end();
  // A finger on its way to an answer presses nothing on the page below.
  const cover = document.body.appendChild(document.createElement('div'));
  cover.className = 'qm-alert-gone';
  setTimeout(() => cover.remove(), SEEN_SOON_MS);
}

async function showAll() {
  isShowing = true;
  for (let next = waiting.shift(); next; next = waiting.shift()) {
    const answer = await show(next);
    try {
      answer?.();
    } catch (error) {
      // The other messages still get their turn.
      reportError(error);
    }
  }
  isShowing = false;
}

/** A modal below must not take the key for its own. */
function keepEscape(event: KeyboardEvent) {
  if (event.key === 'Escape') event.stopPropagation();
}

/** Gives what the member's choice calls for. */
function show(message: Message) {
  const {title, text, buttons, options} = message;
  return new Promise<(() => void) | undefined>(resolve => {
    const dialog = document.createElement('dialog');
    const content = dialog.appendChild(document.createElement('div'));
    dialog.className = 'qm-alert';
    dialog.setAttribute('role', 'alertdialog');
    for (const [part, tag, words] of [
      ['labelledby', 'h2', title],
      ['describedby', 'p', text],
    ] as const) {
      if (!words) continue;
      const element = content.appendChild(document.createElement(tag));
      element.id = `qm-alert-${part}`;
      element.textContent = words;
      dialog.setAttribute(`aria-${part}`, element.id);
    }

    const end = (answer?: () => void) => {
      // The press that answers may have taken it back already.
      if (!dialog.isConnected) return;
      shown = null;
      back.remove();
      window.removeEventListener('keydown', keepEscape, true);
      dialog.onclose = null;
      // Gives the focus back to where it was.
      dialog.close();
      dialog.remove();
      holdBelow();
      resolve(answer);
    };
    const row = content.appendChild(document.createElement('footer'));
    for (const {text: label = OKAY[pageLanguage()], style = 'default', onPress} of buttons) {
      const button = row.appendChild(document.createElement('button'));
      button.textContent = label;
      button.className = style;
      button.onclick = () => end(onPress);
    }

    const cancel = buttons.find(button => button.style === 'cancel');
    const dismiss = () => {
      if (options.cancelable) end(options.onDismiss ?? cancel?.onPress);
      else if (cancel) end(cancel.onPress);
      return true;
    };
    const back = BackHandler.addEventListener('hardwareBackPress', dismiss);
    dialog.oncancel = event => {
      event.preventDefault();
      dismiss();
    };
    // The browser closes a dialog by itself when it was asked twice.
    dialog.onclose = () => {
      dismiss();
      if (dialog.isConnected) dialog.showModal();
    };
    dialog.onclick = event => {
      if (event.target === dialog && options.cancelable) dismiss();
    };
    window.addEventListener('keydown', keepEscape, true);

    document.body.append(dialog);
    dialog.showModal();
    shown = {message, end};
    // The focus is on a button, which lies below a long text.
    dialog.scrollTop = 0;
    // What her own press asks, such as whether to sign out, she awaits there, and may answer at once.
    if (window.event?.type !== 'click') letPressesBy(dialog);
    for (const button of row.querySelectorAll('button')) takesItsPlace(button);
  });
}
