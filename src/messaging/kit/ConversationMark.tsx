import type {ConversationKind} from '../records';
import {PersonMark} from './PersonMark';

interface ConversationMarkProps {
  kind: ConversationKind;
  title: string;
  unread?: boolean;
  size?: number;
}

export function ConversationMark({kind, title, unread = false, size}: ConversationMarkProps) {
  if (kind === 'GROUP') return <PersonMark icon="people" tone={unread ? 'ink' : 'blue'} size={size} />;
  if (kind === 'ANNOUNCEMENT') return <PersonMark icon="news" tone={unread ? 'ink' : 'amber'} size={size} />;
  return <PersonMark name={title} tone={unread ? 'ink' : kind === 'DESK' ? 'deep' : 'green'} size={size} />;
}
