import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';

const id = encodeURIComponent;

/** The requests that agents' screens send directly. Reports that must survive a bad connection go through the queue. */
export const monitoringApi = {
  me: () => apiClient.call('GET', '/monitoring/me'),
  apply: (body = {}) => apiClient.change('POST', '/monitoring/agents/apply', body),
  training: (electionId: string) => apiClient.call('GET', `/monitoring/elections/${id(electionId)}/training`),
  submitTraining: (electionId: string, answers: number[]) =>
    apiClient
      .change('POST', `/monitoring/elections/${id(electionId)}/training/submit`, {answers})
      .then(rejectEmpty),
  confirmPosting: (postingId: string) =>
    apiClient.change('POST', `/monitoring/postings/${id(postingId)}/confirm`, {}),
  form: (formId: string) => apiClient.call('GET', `/monitoring/forms/${id(formId)}`),
  incident: (incidentId: string) => apiClient.call('GET', `/monitoring/incidents/${id(incidentId)}`),
};
