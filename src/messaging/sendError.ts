import {isUnanswered, mayHaveHappened, messageOf} from '../core/api/ApiError';
import {type TextKey, tr} from '../i18n';
import './texts/chat';

/** What to say of something written that brought no answer, or a refusal: only what is certain. */
export function sendErrorText(error: unknown, refused: TextKey = 'chat.notSentErr') {
  // A refusal that followed a lost answer tells both.
  if (isUnanswered(error) && error.code !== 'network') return error.message;
  return mayHaveHappened(error)
    ? tr('chat.maybeSent')
    : tr(refused, {error: messageOf(error, tr('common.error'))});
}
