import {useHeld} from '../../../core/storage/useHeld';
import type {Severity} from './incidentRules';

interface IncidentDraft {
  /** The posting that it's written for, and under which alone it may go out. */
  postingId: string;
  category: string;
  severity: Severity;
  title: string;
  text: string;
  /** On its way into the queue, which takes seconds where the phone's storage is slow. */
  isSending?: boolean;
}

const NOTHING: {draft: IncidentDraft | null} = {draft: null};

const KEEPING = {
  // What is on its way may be in the queue already: she would send it twice.
  left: ({draft}: typeof NOTHING) => (draft && !draft.isSending ? {draft} : null),
};

/** The incident that is being written. Its photos and videos last as long as the app. */
export function useIncidentDraft() {
  const {value, begin} = useHeld('agent.incident', NOTHING, KEEPING);
  const held = begin();
  return {
    latest: value.draft,
    draftNow: () => held.now().draft,
    write: (draft: IncidentDraft) => held.change({draft}),
    forget: held.clear,
  };
}
