import {asList, asRecord, asText} from '../../../core/readers';

/** One incident, as headquarters handles it. */
export interface Incident {
  id: string;
  electionId: string;
  title: string;
  category: string;
  severity: string;
  status: string;
  occurredAt: string;
  description: string;
  /** The outcome, as written by headquarters. */
  resolution: string;
  assignedToName: string;
  media: {id: string; kind: string; url: string}[];
  events: {id: string; kind: string; note: string; createdAt: string}[];
}

export function readIncident(answer: unknown): Incident {
  const incident = asRecord(answer);
  const text = (name: string) => asText(incident[name]);
  return {
    id: text('id'),
    electionId: text('electionId'),
    title: text('title'),
    category: text('category'),
    severity: text('severity'),
    status: text('status'),
    occurredAt: text('occurredAt'),
    description: text('description'),
    resolution: text('resolution'),
    assignedToName: text('assignedToName'),
    media: asList(incident.media)
      .map(asRecord)
      .map(({id, kind, url}) => ({id: asText(id), kind: asText(kind), url: asText(url)})),
    events: asList(incident.events)
      .map(asRecord)
      .map(({id, kind, note, createdAt}) => ({
        id: asText(id),
        kind: asText(kind),
        note: asText(note),
        createdAt: asText(createdAt),
      })),
  };
}
