import type {AlertButton, AlertOptions} from 'react-native';
import './Alert.css';
import {BackHandler} from './BackHandler';
import {guardFromDoubleTap, guardUncovered, SHORT_GUARD_MS} from './doubleTapGuard';
import {type PageMemory, pageInFront} from './focus/pageFocus';
import {letPressesThrough} from './letPressesThrough';
import {pageLanguage} from './pageLanguage';

interface Message {
  title: string;
  text: string;
  buttons: AlertButton[];
  options: AlertOptions;
  /** The page that asks the question; null when the message belongs to no page. */
  page: PageMemory | null;
}

const OKAY = {en: 'OK', sw: 'Sawa'};

let queue: Message[] = [];
let isShowing = false;
let shown: {message: Message; end: () => void} | null = null;

/**
 * Shows messages above everything, modals too, one at a time. A message with a single button stays when its page
 * closes. One with several buttons is a question and closes with its page, unless it has `onDismiss`: then the app
 * itself asks, and needs an answer in any case.
 */
export const Alert = {
  /** Returns a function that withdraws the message. An effect can return it as its cleanup. */
  alert(title: string, text?: string | null, buttons?: AlertButton[] | null, options?: AlertOptions | null) {
    const message = {
      title,
      text: text ?? '',
      buttons: buttons?.length ? buttons : [{}],
      options: options ?? {},
      page: buttons && buttons.length > 1 && !options?.onDismiss ? pageInFront() : null,
    };
    queue.push(message);
    if (!isShowing) void showAll();
    return () => withdraw(other => other === message);
  },
};

/** Withdraws the questions of a page that has closed or that another page covers. */
export const withdrawQuestions = (page: PageMemory) => withdraw(message => message.page === page);

function withdraw(matches: (message: Message) => boolean) {
  queue = queue.filter(message => !matches(message));
  if (!shown || !matches(shown.message)) return;
  shown.end();
  // A tap that was meant for an answer would otherwise press the page below.
  const cover = document.body.appendChild(document.createElement('div'));
  cover.className = 'qm-alert-gone';
  setTimeout(() => cover.remove(), SHORT_GUARD_MS);
}

async function showAll() {
  isShowing = true;
  for (let next = queue.shift(); next; next = queue.shift()) {
    const answer = await show(next);
    try {
      answer?.();
    } catch (error) {
      // The next messages must still be shown.
      reportError(error);
    }
  }
  isShowing = false;
}

/** Keeps Escape from a modal below, which would close too. */
function stopEscape(event: KeyboardEvent) {
  if (event.key === 'Escape') event.stopPropagation();
}

/** Returns the handler of the button that the member chose. */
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
      // The press on a button may already have withdrawn the message.
      if (!dialog.isConnected) return;
      shown = null;
      back.remove();
      window.removeEventListener('keydown', stopEscape, true);
      dialog.onclose = null;
      // Close the dialog before removing it: only closing gives the focus back to where it was.
      dialog.close();
      dialog.remove();
      guardUncovered();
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
    // At a second Escape, Chrome closes a dialog even if `cancel` is prevented.
    dialog.onclose = () => {
      dismiss();
      if (dialog.isConnected) dialog.showModal();
    };
    dialog.onclick = event => {
      if (event.target === dialog && options.cancelable) dismiss();
    };
    window.addEventListener('keydown', stopEscape, true);

    document.body.append(dialog);
    dialog.showModal();
    shown = {message, end};
    // The browser focuses a button, and scrolls past the beginning of a long text to show it.
    dialog.scrollTop = 0;
    // A question that opens at the member's own tap can be answered at once. Any other message may open under a finger,
    // so it ignores taps for a moment.
    if (window.event?.type !== 'click') letPressesThrough(dialog);
    for (const button of row.querySelectorAll('button')) guardFromDoubleTap(button);
  });
}
