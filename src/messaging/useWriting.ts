import {useEffect} from 'react';
import {AccessibilityInfo} from 'react-native';
import {mayHaveHappened} from '../core/api/ApiError';
import {FormKey} from '../core/api/FormKey';
import {nowIso} from '../core/clock';
import {asRecord} from '../core/readers';
import {useHeld} from '../core/storage/useHeld';
import {tr} from '../i18n';
import {sendErrorText} from './sendError';
import './texts/chat';
import './texts/conversation';

/** A text that has left its field and hasn't been answered yet. */
export interface Underway<About> {
  text: string;
  about: About | null;
  at: string;
  /** The time of the newest message known when it left. */
  after: string;
  key: FormKey;
}

interface Writing<About> {
  text: string;
  /** What it answers. */
  about: About | null;
  underway: Underway<About> | null;
  /** It went out and no answer came, so it may have arrived; its text is back in the field. */
  unsure: Underway<About> | null;
  error: string | null;
}

const NOTHING: Writing<never> = {text: '', about: null, underway: null, unsure: null, error: null};

interface Written {
  mine: boolean;
  body: string;
  createdAt: string;
}

const hasArrived = (sent: Underway<unknown> | null, messages: Written[]) =>
  sent !== null &&
  messages.some(({mine, body, createdAt}) => mine && body.trim() === sent.text && createdAt > sent.after);

/** What was written below it stays, and all of it once it was edited: "Tuko 50" isn't "0" when "Tuko 5" has arrived. */
const withoutSent = (text: string, sent: string) =>
  `${text}\n`.startsWith(`${sent}\n`) ? text.slice(sent.length).trimStart() : text;

/** What brought no answer stands before what was typed since. */
const withSentBack = <About>(now: Writing<About>, sent: Underway<About>): Writing<About> => ({
  text: [sent.text, now.text].filter(Boolean).join('\n'),
  about: sent.about ?? now.about,
  underway: null,
  unsure: sent,
  error: tr('chat.maybeSent'),
});

/** What no answer has come to when the phone ends the app is back in the field. */
const KEEPING = {
  left: <About>(writing: Writing<About>) => {
    const left = writing.underway ? withSentBack(writing, writing.underway) : writing;
    return left.text ? left : null;
  },
  recalled: <About>({text, about, unsure}: Partial<Writing<About>>) => {
    const sent = unsure && {...unsure, key: new FormKey(asRecord(unsure.key))};
    return {text, about, unsure: sent, error: sent && tr('chat.maybeSent')};
  },
};

/**
 * The field under a conversation or a ticket. What is sent leaves it at once and comes back before what was typed
 * meanwhile when that fails, also while the page is closed or after the phone has ended the app.
 */
export function useWriting<About>(name: string, messages: Written[]) {
  const {value, begin} = useHeld<Writing<About>>(`writing.${name}`, NOTHING, KEEPING);
  const {text, underway, unsure} = value;

  // What the member was told may have been sent has turned up.
  const isSettled = hasArrived(unsure, messages);
  useEffect(() => {
    if (!isSettled) return;
    begin().change(now => ({
      unsure: null,
      error: null,
      about: null,
      text: now.unsure ? withoutSent(now.text, now.unsure.text) : now.text,
    }));
  }, [isSettled, begin]);

  /** Gives the answer, or null when there is none. */
  async function send<Answer>(post: (text: string, about: About | null, key: FormKey) => Promise<Answer>) {
    const field = begin();
    const {text: typed, about, underway: earlier, unsure: before} = field.now();
    const sent = {
      text: typed.trim(),
      about,
      at: nowIso(),
      after: messages.at(-1)?.createdAt ?? '',
      key: before?.key ?? new FormKey(),
    };
    if (!sent.text || earlier) return null;
    // It notes in its key what is asked, which is kept with the text.
    const asked = post(sent.text, about, sent.key);
    field.change({...NOTHING, underway: sent});
    try {
      const answer = await asked;
      field.change({underway: null});
      AccessibilityInfo.announceForAccessibility(tr('chat.outbox.sent'));
      return answer;
    } catch (error) {
      field.change(now => ({
        ...withSentBack(now, sent),
        unsure: mayHaveHappened(error) ? sent : null,
        error: sendErrorText(error),
      }));
      return null;
    }
  }

  return {
    ...value,
    /** Still on its way, and not in the list yet. */
    pending: hasArrived(underway, messages) ? null : underway,
    canSend: text.trim() !== '' && !underway,
    setText: (typed: string) => {
      value.unsure?.key.end();
      begin().change({text: typed});
    },
    setAbout: (about: About | null) => begin().change({about}),
    setError: (error: string | null) => begin().change({error}),
    /** Takes what stands in the field, to send it in another way. */
    take: () => {
      const {text: typed, about} = begin().now();
      begin().change({text: '', about: null, error: null, unsure: null});
      return {text: typed.trim(), about};
    },
    putBack: (taken: {text: string; about: About | null}, error: string) =>
      begin().change(now => ({
        text: [taken.text, now.text].filter(Boolean).join('\n'),
        about: taken.about ?? now.about,
        error,
      })),
    send,
  };
}
