import {useState} from 'react';
import {FormKey} from '../core/api/FormKey';
import type {TextKey} from '../i18n';
import {useHeld} from './heldState';
import {sendErrorText} from './sendError';
import './texts/chat';

/**
 * A form that sends something written, once. What it holds stands there again when the member comes back, also when
 * sending failed after she had left.
 */
export function useWrittenForm<Fields extends object>(name: string, fields: Fields, refused?: TextKey) {
  const [empty] = useState(() => ({fields, key: new FormKey(), busy: false, error: null as string | null}));
  const {value, begin} = useHeld(name, empty);
  return {
    ...value,
    set: (changes: Partial<Fields>) => begin().change(now => ({fields: {...now.fields, ...changes}})),
    /** Gives the answer, or null when there is none. */
    async submit(post: (fields: Fields, key: FormKey) => Promise<unknown>): Promise<unknown> {
      const form = begin();
      if (form.now().busy) return null;
      form.change({busy: true, error: null});
      try {
        const answer = await post(form.now().fields, form.now().key);
        form.change(empty);
        return answer;
      } catch (error) {
        form.change({busy: false, error: sendErrorText(error, refused)});
        return null;
      }
    },
  };
}
