import {useEffect, useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {mayHaveHappened} from '../core/api/ApiError';
import {IdempotencyKey} from '../core/api/IdempotencyKey';
import {CLOCK_TOLERANCE_MS, nowIso} from '../core/clock';
import {asRecord} from '../core/readers';
import {useDraft} from '../core/storage/useDraft';
import {tr} from '../i18n';
import {sendErrorText} from './sendError';
import './texts/chat';
import './texts/conversation';

/** A text for which the member has pressed "Send". It leaves its field at once. */
export interface SentText<About> {
  text: string;
  about: About | null;
  at: string;
  /** Only a message newer than this can be the sent text. An older one with the same words is another message. */
  after: string;
  key: IdempotencyKey;
}

interface FieldState<About> {
  text: string;
  /** The message that the text answers. */
  about: About | null;
  /** The text that is being sent. */
  underway: SentText<About> | null;
  /** A sent text that got no response, so it may have arrived. It is back in the field. */
  unsure: SentText<About> | null;
  error: string | null;
}

const EMPTY: FieldState<never> = {text: '', about: null, underway: null, unsure: null, error: null};

interface Message {
  mine: boolean;
  body: string;
  createdAt: string;
}

const timeOf = (iso = '') => Date.parse(iso) || 0;

const hasArrived = (sent: SentText<unknown> | null, messages: Message[]) =>
  sent !== null &&
  messages.some(
    ({mine, body, createdAt}) => mine && body.trim() === sent.text && timeOf(createdAt) > timeOf(sent.after),
  );

/**
 * Returns a time before which a text that is sent now can't have arrived. The time of the newest message isn't enough:
 * the phone's copy of a conversation may lack what the member wrote a minute ago.
 */
const arrivesAfter = (messages: Message[]) =>
  new Date(Math.max(timeOf(messages.at(-1)?.createdAt), timeOf(nowIso()) - CLOCK_TOLERANCE_MS)).toISOString();

/**
 * Removes the sent text, but keeps what was added below. An edited text stays: if "Tuko 5" has arrived, "Tuko 50"
 * must not become "0".
 */
const withoutSent = (text: string, sent: string) =>
  `${text}\n`.startsWith(`${sent}\n`) ? text.slice(sent.length).trimStart() : text;

/** Puts a text that got no response back into the field, above what was typed after it was sent. */
const withSentBack = <About>(now: FieldState<About>, sent: SentText<About>): FieldState<About> => ({
  text: [sent.text, now.text].filter(Boolean).join('\n'),
  about: sent.about ?? now.about,
  underway: null,
  unsure: sent,
  error: tr('chat.maybeSent'),
});

/** If the phone ends the app while a text is being sent, the text is back in the field afterwards. */
const DRAFT_STORAGE = {
  toStored: <About>(writing: FieldState<About>) => {
    const unsent = writing.underway ? withSentBack(writing, writing.underway) : writing;
    return unsent.text ? unsent : null;
  },
  fromStored: <About>({text, about, unsure}: Partial<FieldState<About>>) => {
    const sent = unsure && {...unsure, key: new IdempotencyKey(asRecord(unsure.key))};
    return {text, about, unsure: sent, error: sent && tr('chat.maybeSent')};
  },
};

/**
 * Holds the field under a conversation or a ticket. A sent text leaves the field at once. If sending fails, the text
 * returns, above what was typed in the meantime, even if the page was closed or the phone has ended the app.
 */
export function useMessageField<About>(name: string, messages: Message[]) {
  const {value, openDraft} = useDraft<FieldState<About>>(`writing.${name}`, EMPTY, DRAFT_STORAGE);
  const {text, underway, unsure} = value;
  /** Not in the draft: a file that can't be sent isn't kept, so nothing is left of it when the member returns. */
  const [fileError, setFileError] = useState<string | null>(null);

  const unsureHasArrived = hasArrived(unsure, messages);
  useEffect(() => {
    if (!unsureHasArrived) return;
    openDraft().change(now => ({
      unsure: null,
      error: null,
      about: null,
      text: now.unsure ? withoutSent(now.text, now.unsure.text) : now.text,
    }));
  }, [unsureHasArrived, openDraft]);

  /** Returns the response, or null when there is none. */
  async function send<Answer>(
    post: (text: string, about: About | null, key: IdempotencyKey) => Promise<Answer>,
  ) {
    const field = openDraft();
    const {text: typed, about, underway: stillSending, unsure: lastTry} = field.current();
    const sentText = typed.trim();
    const sent = {
      text: sentText,
      about,
      at: nowIso(),
      after: lastTry?.text === sentText ? lastTry.after : arrivesAfter(messages),
      key: lastTry?.key ?? new IdempotencyKey(),
    };
    if (!sent.text || stillSending) return null;
    setFileError(null);
    // Call `post` first: it notes its request in the key, which `change` then saves.
    const request = post(sent.text, about, sent.key);
    field.change({...EMPTY, underway: sent});
    try {
      const answer = await request;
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
    error: fileError ?? value.error,
    /** The text that is being sent, until it is in the list. */
    pending: hasArrived(underway, messages) ? null : underway,
    canSend: text.trim() !== '' && !underway,
    setText: (typed: string) => {
      value.unsure?.key.end();
      setFileError(null);
      // The error is about the text in the field, so it goes with the text.
      openDraft().change(({error}) => ({text: typed, error: typed ? error : null}));
    },
    setAbout: (about: About | null) => openDraft().change({about}),
    /** Says why a chosen file can't be sent, until the member goes on writing, chooses another or leaves. */
    setFileError,
    /**
     * Takes a text out of the field and returns it, to send it in another way. Returns no text if the member has sent or
     * edited it meanwhile.
     */
    take: (wanted: string) => {
      setFileError(null);
      const {text: typed, about} = openDraft().current();
      const left = withoutSent(typed, wanted);
      openDraft().change({text: left, about: null, ...(!left && {error: null, unsure: null})});
      return {text: left === typed ? '' : wanted.trim(), about};
    },
    putBack: (taken: {text: string; about: About | null}, error: string) =>
      openDraft().change(now => ({
        text: [taken.text, now.text].filter(Boolean).join('\n'),
        about: taken.about ?? now.about,
        error: [now.unsure && tr('chat.maybeSent'), error].filter(Boolean).join(' '),
      })),
    send,
  };
}
