import type {QueueJob} from '../../../core/queue/jobQueue';
import {canTypeFigures} from './formRules';
import type {ResultForm} from './ResultForm';

/** What the agent has last chosen or done on a form's page. */
export type FormMode = 'photo' | 'sms' | 'correcting' | 'sent';

interface FormState {
  mode: FormMode;
  /** The job of the newest photo. */
  photoJob: Pick<QueueJob, 'rejected'> | null;
  /** Null while the server has no form, as far as the phone knows. */
  formId: string | null;
  /** Null until the form is loaded. */
  form: Pick<ResultForm, 'agentFigures'> | null;
  /** The form's status, also known from the race's record before the form is loaded. */
  status: string | null | undefined;
  /** The job of the newest figures. */
  figuresJob: Pick<QueueJob, 'rejected'> | null;
}

/** Returns what a form's page asks the agent to do now. With `readStatus`, there is nothing to do but read the status. */
export function formStep({mode, photoJob, formId, form, status, figuresJob}: FormState) {
  if (mode === 'sms') return 'sendSms';
  if (!photoJob && !formId) return 'takePhoto';
  if (!form && (photoJob?.rejected || status === 'REJECTED')) return 'retakePhoto';
  // Headquarters may also decide while the agent is typing.
  if (!canTypeFigures(status)) return 'readStatus';
  if (mode === 'correcting') return 'correctFigures';
  const areFiguresSent = form?.agentFigures || (figuresJob && !figuresJob.rejected);
  return areFiguresSent ? 'readStatus' : 'typeFigures';
}
