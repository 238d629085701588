import {useDraft} from '../../../core/storage/useDraft';
import type {Severity} from './incidentRules';

interface IncidentDraft {
  /** The posting that the report is written for. It must not be sent for another one. */
  postingId: string;
  category: string;
  severity: Severity;
  title: string;
  text: string;
  /** True while the agent has only chosen the category. */
  isUntouched?: boolean;
  /** True while the report is saved to the queue, which takes seconds on a phone with slow storage. */
  isSending?: boolean;
}

const NO_DRAFT: {draft: IncidentDraft | null} = {draft: null};

const DRAFT_STORAGE = {
  // Don't store a report that is being sent: it may be in the queue already, and after a restart the agent could send
  // it again.
  toStored: ({draft}: typeof NO_DRAFT) => (draft && !draft.isUntouched && !draft.isSending ? {draft} : null),
};

/** Keeps the incident that is being written. After a restart its text is still there, its photos and videos aren't. */
export function useIncidentDraft() {
  const {value, openDraft} = useDraft('agent.incident', NO_DRAFT, DRAFT_STORAGE);
  const entry = openDraft();
  return {
    latest: value.draft,
    /** Returns the draft as it is now, also after the page has closed. */
    currentDraft: () => entry.current().draft,
    saveDraft: (draft: IncidentDraft) => entry.change({draft}),
    editDraft: (changes: Partial<Pick<IncidentDraft, 'severity' | 'title' | 'text'>>) =>
      entry.change(({draft}) => ({draft: draft && {...draft, ...changes, isUntouched: false}})),
    clearDraft: entry.clear,
  };
}
