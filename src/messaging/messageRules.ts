import {tr} from '../i18n';
import type {Attachment, ChatMessage} from './records';
import './texts/chat';

const DELETE_WINDOW_MS = 15 * 60_000;

/** True if a message is the member's own and new enough to delete. Later, others may have acted on it. */
export const canDeleteOwn = ({mine, deleted, removedByModerator, createdAt}: ChatMessage, now: number) =>
  mine && !deleted && !removedByModerator && now - (Date.parse(createdAt) || 0) < DELETE_WINDOW_MS;

/** Returns the text shown in place of a deleted message; null if the message isn't deleted. */
export function deletedNotice({removedByModerator, deleted}: ChatMessage): string | null {
  if (removedByModerator) return tr('chat.gone.removed');
  return deleted ? tr('chat.gone.deleted') : null;
}

/** Returns a message's text. If there is none, returns the word for its first file, such as "Photo". */
export function previewOf(body: string, attachments: Attachment[] = []): string {
  if (body.trim()) return body.trim();
  const [first] = attachments;
  if (!first) return '';
  return first.isPhoto ? tr('chat.photo') : tr('chat.document');
}
