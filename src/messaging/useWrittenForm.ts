import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {FormKey} from '../core/api/FormKey';
import type {TextKey} from '../i18n';
import {useHeld} from './heldState';
import {sendErrorText} from './sendError';
import './texts/chat';

/**
 * A form that sends something written, once. What it holds stands there again when the member comes back, also when
 * sending failed after she had left. `onSent` gets the answer while she has the form before her: at once, or when she
 * comes back to it.
 */
export function useWrittenForm<Fields extends object>(
  name: string,
  fields: Fields,
  onSent: (answer: unknown) => void,
  refused?: TextKey,
) {
  const [empty] = useState(() => ({
    fields,
    key: new FormKey(),
    busy: false,
    error: null as string | null,
    /** It has arrived, and she doesn't know yet. */
    sent: null as {answer: unknown} | null,
  }));
  const {value, begin} = useHeld(name, empty);
  const {sent} = value;
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!sent || !isFocused) return;
    begin().change({sent: null});
    onSent(sent.answer);
  }, [sent, isFocused]);
  return {
    ...value,
    set: (changes: Partial<Fields>) => begin().change(now => ({fields: {...now.fields, ...changes}})),
    async submit(post: (fields: Fields, key: FormKey) => Promise<unknown>) {
      const form = begin();
      if (form.now().busy) return;
      form.change({busy: true, error: null});
      try {
        const answer = await post(form.now().fields, form.now().key);
        form.change({...empty, sent: {answer}});
      } catch (error) {
        form.change({busy: false, error: sendErrorText(error, refused)});
      }
    },
  };
}
