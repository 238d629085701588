import type {ConversationKind} from '../records';
import {Avatar} from './Avatar';

interface ConversationAvatarProps {
  kind: ConversationKind;
  title: string;
  unread?: boolean;
  size?: number;
}

export function ConversationAvatar({kind, title, unread = false, size}: ConversationAvatarProps) {
  if (kind === 'GROUP') return <Avatar icon="people" tone={unread ? 'ink' : 'blue'} size={size} />;
  if (kind === 'ANNOUNCEMENT') return <Avatar icon="news" tone={unread ? 'ink' : 'amber'} size={size} />;
  return <Avatar name={title} tone={unread ? 'ink' : kind === 'DESK' ? 'deep' : 'green'} size={size} />;
}
