import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {IdempotencyKey} from '../core/api/IdempotencyKey';
import {asRecord} from '../core/readers';
import {useDraft} from '../core/storage/useDraft';
import {type TextKey, tr} from '../i18n';
import {sendErrorText} from './sendError';
import './texts/chat';

interface Form<Fields> {
  fields: Fields;
  key: IdempotencyKey;
  busy: boolean;
  error: string | null;
  /** The response, until the member has seen it. */
  sent: {answer: unknown} | null;
}

/** If the phone ends the app before the form has arrived, its fields are filled in again. */
const DRAFT_STORAGE = {
  toStored: <Fields>({fields, key, busy, error, sent}: Form<Fields>) =>
    sent ? null : {fields, key, error: busy ? tr('chat.maybeSent') : error},
  fromStored: <Fields>({fields, key, error}: Partial<Form<Fields>>) => ({
    fields,
    key: new IdempotencyKey(asRecord(key)),
    error,
  }),
};

/**
 * Holds a form that is sent only once. Its fields are still filled in after the page was closed, after a failed request
 * and after the phone has ended the app. `onSent` gets the response while the member has the form open: at once, or when
 * she returns.
 */
export function useDraftForm<Fields extends object>(
  name: string,
  fields: Fields,
  onSent: (answer: unknown) => void,
  /** The text for a refusal, with its reason as `{error}`. */
  refusedText?: TextKey,
) {
  const [empty] = useState(
    (): Form<Fields> => ({
      fields,
      key: new IdempotencyKey(),
      busy: false,
      error: null,
      sent: null,
    }),
  );
  const {value, openDraft} = useDraft<Form<Fields>>(`form.${name}`, empty, DRAFT_STORAGE);
  const {sent} = value;
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!sent || !isFocused) return;
    openDraft().clear();
    onSent(sent.answer);
  }, [sent, isFocused]);
  return {
    ...value,
    /** Changes nothing while the form is being sent: the change wouldn't be sent. */
    set: (changes: Partial<Fields>) =>
      openDraft().change(({busy, fields, key, error}) =>
        // A refusal was about the earlier fields. That the form may have been sent stays true.
        busy ? {} : {fields: {...fields, ...changes}, error: key.isUnsure ? error : null},
      ),
    async submit(post: (fields: Fields, key: IdempotencyKey) => Promise<unknown>) {
      const form = openDraft();
      const {busy, fields: written, key} = form.current();
      if (busy) return;
      // Call `post` first: it notes its request in the key, which `change` then saves.
      const request = post(written, key);
      form.change({busy: true, error: null});
      try {
        form.change({...empty, sent: {answer: await request}});
      } catch (error) {
        form.change({busy: false, error: sendErrorText(error, refusedText)});
      }
    },
  };
}
