import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {FormKey} from '../core/api/FormKey';
import {asRecord} from '../core/readers';
import {forgetAnswer, keepAnswer, keptAnswer} from '../core/storage/keptAnswers';
import {type TextKey, tr} from '../i18n';
import {type Held, useHeld} from './heldState';
import {sendErrorText} from './sendError';
import './texts/chat';

interface Form<Fields> {
  fields: Fields;
  key: FormKey;
  busy: boolean;
  error: string | null;
  /** It has arrived, and she doesn't know yet. */
  sent: {answer: unknown} | null;
}

const keptName = (name: string) => `form.${name}`;

/** The phone may end the browser at any moment: what hasn't arrived by then stands in the form again. */
const keeping = <Fields>(name: string, {now, change}: Held<Form<Fields>>): Held<Form<Fields>> => ({
  now,
  change: changes => {
    const before = now();
    change(changes);
    // She has signed out meanwhile.
    if (now() === before) return;
    const {fields, key, busy, error, sent} = now();
    const left = {fields, key, error: busy ? tr('chat.maybeSent') : error};
    void (sent ? forgetAnswer(keptName(name)) : keepAnswer(keptName(name), left));
  },
});

async function recall<Fields>(name: string, empty: Form<Fields>, form: Held<Form<Fields>>) {
  const kept = (await keptAnswer(keptName(name)))?.answer as Form<Fields> | undefined;
  if (!kept || form.now() !== empty) return;
  form.change({fields: kept.fields, key: new FormKey(asRecord(kept.key)), error: kept.error});
}

/**
 * A form that sends something written, once. What it holds stands there again when the member comes back, also when
 * sending failed after she had left or the phone has ended the app. `onSent` gets the answer while she has the form
 * before her: at once, or when she comes back to it.
 */
export function useWrittenForm<Fields extends object>(
  name: string,
  fields: Fields,
  onSent: (answer: unknown) => void,
  refused?: TextKey,
) {
  const [empty] = useState(
    (): Form<Fields> => ({
      fields,
      key: new FormKey(),
      busy: false,
      error: null,
      sent: null,
    }),
  );
  const {value, begin: beginHeld} = useHeld(name, empty);
  const begin = () => keeping(name, beginHeld());
  useEffect(() => void recall(name, empty, beginHeld()), [name, empty, beginHeld]);
  const {sent} = value;
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!sent || !isFocused) return;
    beginHeld().change({sent: null});
    onSent(sent.answer);
  }, [sent, isFocused]);
  return {
    ...value,
    set: (changes: Partial<Fields>) => begin().change(now => ({fields: {...now.fields, ...changes}})),
    async submit(post: (fields: Fields, key: FormKey) => Promise<unknown>) {
      const form = begin();
      const {busy, fields: written, key} = form.now();
      if (busy) return;
      // It notes in its key what is asked, which is kept with the form.
      const asked = post(written, key);
      form.change({busy: true, error: null});
      try {
        form.change({...empty, sent: {answer: await asked}});
      } catch (error) {
        form.change({busy: false, error: sendErrorText(error, refused)});
      }
    },
  };
}
