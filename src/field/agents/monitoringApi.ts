import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';

const encode = encodeURIComponent;

/** The requests that agents' screens send directly. Reports that must survive a bad connection go through the queue. */
export const monitoringApi = {
  me: () => apiClient.call('GET', '/monitoring/me'),
  apply: (body = {}) => apiClient.change('POST', '/monitoring/agents/apply', body),
  training: (electionId: string) =>
    apiClient.call('GET', `/monitoring/elections/${encode(electionId)}/training`),
  submitTraining: (electionId: string, answers: number[]) =>
    apiClient
      .change('POST', `/monitoring/elections/${encode(electionId)}/training/submit`, {answers})
      .then(rejectEmpty),
  confirmPosting: (postingId: string) =>
    apiClient.change('POST', `/monitoring/postings/${encode(postingId)}/confirm`, {}),
  form: (formId: string) => apiClient.call('GET', `/monitoring/forms/${encode(formId)}`),
  incident: (incidentId: string) => apiClient.call('GET', `/monitoring/incidents/${encode(incidentId)}`),
};
