import {useDraft} from '../../../core/storage/useDraft';
import type {Severity} from './incidentRules';

interface IncidentDraft {
  /** The posting that the report is written for. It must not be sent for another one. */
  postingId: string;
  category: string;
  severity: Severity;
  title: string;
  text: string;
  /** Being saved to the queue, which takes seconds on a phone with slow storage. */
  isSending?: boolean;
}

const NOTHING: {draft: IncidentDraft | null} = {draft: null};

const DRAFT_STORAGE = {
  // A report that is being sent may be in the queue already: if it were kept, the agent could send it twice.
  toStored: ({draft}: typeof NOTHING) => (draft && !draft.isSending ? {draft} : null),
};

/** Holds the incident that is being written. Its text outlasts a restart, its photos and videos don't. */
export function useIncidentDraft() {
  const {value, begin} = useDraft('agent.incident', NOTHING, DRAFT_STORAGE);
  const held = begin();
  return {
    latest: value.draft,
    draftNow: () => held.current().draft,
    write: (draft: IncidentDraft) => held.change({draft}),
    forget: held.clear,
  };
}
