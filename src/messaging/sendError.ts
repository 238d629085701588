import {isUnanswered, mayHaveHappened, messageOf} from '../core/api/ApiError';
import {type TextKey, tr} from '../i18n';
import './texts/chat';

/** Returns the error for a text that was refused or got no response. "Not sent" only if that is certain. */
export function sendErrorText(error: unknown, refused: TextKey = 'chat.notSentErr') {
  // A refusal after a lost response has its own text, which tells both.
  if (isUnanswered(error) && error.code !== 'network') return error.message;
  return mayHaveHappened(error)
    ? tr('chat.maybeSent')
    : tr(refused, {error: messageOf(error, tr('common.error'))});
}
