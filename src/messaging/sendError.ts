import {isUnanswered, mayHaveHappened, messageOf} from '../core/api/ApiError';
import {type TextKey, tr} from '../i18n';
import './texts/chat';

/** Returns the error for a text that was refused or got no response. It says "Not sent" only if that is certain. */
export function sendErrorText(error: unknown, refusedText: TextKey = 'chat.notSentErr') {
  // If a response was lost and the retry was refused, the error's own text says both.
  if (isUnanswered(error) && error.code !== 'network') return error.message;
  return mayHaveHappened(error)
    ? tr('chat.maybeSent')
    : tr(refusedText, {error: messageOf(error, tr('common.error'))});
}
