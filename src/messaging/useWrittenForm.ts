import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {FormKey} from '../core/api/FormKey';
import {asRecord} from '../core/readers';
import {useHeld} from '../core/storage/useHeld';
import {type TextKey, tr} from '../i18n';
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

/** What hasn't arrived when the phone ends the app stands in the form again. */
const KEEPING = {
  left: <Fields>({fields, key, busy, error, sent}: Form<Fields>) =>
    sent ? null : {fields, key, error: busy ? tr('chat.maybeSent') : error},
  recalled: <Fields>({fields, key, error}: Partial<Form<Fields>>) => ({
    fields,
    key: new FormKey(asRecord(key)),
    error,
  }),
};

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
  const {value, begin} = useHeld<Form<Fields>>(`form.${name}`, empty, KEEPING);
  const {sent} = value;
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!sent || !isFocused) return;
    begin().clear();
    onSent(sent.answer);
  }, [sent, isFocused]);
  return {
    ...value,
    /** Unless it's being sent: what changes now wouldn't go out. */
    set: (changes: Partial<Fields>) =>
      begin().change(({busy, fields}) => ({fields: busy ? fields : {...fields, ...changes}})),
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
