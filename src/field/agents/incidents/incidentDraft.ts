import {createUntil} from '../../../core/session/createUntil';
import type {Severity} from './incidentRules';

/** An incident that is being written. It outlives its page: a tap on the tab closes that. */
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

/** Apart from the agent store: each letter typed would draw all agent pages below this one anew. */
export const useIncidentDraft = createUntil<IncidentDraft | null>('signOut')(() => null);
export const writeDraft = (draft: IncidentDraft | null) => useIncidentDraft.setState(draft, true);
