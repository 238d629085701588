import type {NewConversation} from '../chatApi';
import type {Person} from '../records';

export type ComposeKind = NewConversation['kind'];

export interface Area {
  level: string;
  code: string;
  name: string;
}

export interface Composed {
  title: string;
  body: string;
  people: Person[];
  /** Null until the writer has chosen or the server has answered. */
  everyone: boolean | null;
  /** The chosen areas, for an announcement that isn't for everyone. */
  areas: Area[];
}

export const areaKey = ({level, code}: Area) => `${level}:${code}`;

/** True if everything needed is filled in. */
export function isComplete(kind: ComposeKind, {title, body, people, everyone, areas}: Composed): boolean {
  const hasTitle = title.trim().length >= 2;
  const hasBody = body.trim() !== '';
  if (kind === 'GROUP') return hasTitle && people.length > 0;
  if (kind === 'DIRECT') return people.length === 1 && hasBody;
  return hasTitle && hasBody && (everyone === true || areas.length > 0);
}

export function newConversation(kind: ComposeKind, composed: Composed): NewConversation {
  const {people, everyone, areas} = composed;
  const title = composed.title.trim();
  const body = composed.body.trim();
  return {
    kind,
    ...(title && kind !== 'DIRECT' && {title}),
    ...(kind !== 'ANNOUNCEMENT' && {participantIds: people.map(({id}) => id)}),
    ...(kind === 'ANNOUNCEMENT' && {
      audience: everyone ? {all: true as const} : {areas: areas.map(({level, code}) => ({level, code}))},
    }),
    ...(body && {body}),
  };
}
