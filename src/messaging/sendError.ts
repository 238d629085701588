import {mayHaveHappened, messageOf} from '../core/api/ApiError';
import {type TextKey, tr} from '../i18n';
import './texts/chat';

/** What to say of something written that brought no answer, or a refusal: only what is certain. */
export const sendErrorText = (error: unknown, refused: TextKey = 'chat.notSentErr') =>
  mayHaveHappened(error) ? tr('chat.maybeSent') : tr(refused, {error: messageOf(error, tr('common.error'))});
