import {ApiError, messageOf} from '../core/api/ApiError';
import {type TextKey, tr} from '../i18n';
import './texts/chat';

/** Nobody knows whether the server has acted. */
export const mayHaveArrived = (error: unknown) =>
  error instanceof ApiError && (error.status === 0 || error.status >= 500);

/** What to say of something written that brought no answer, or a refusal: only what is certain. */
export const sendErrorText = (error: unknown, refused: TextKey = 'chat.notSentErr') =>
  mayHaveArrived(error) ? tr('chat.maybeSent') : tr(refused, {error: messageOf(error, tr('common.error'))});
