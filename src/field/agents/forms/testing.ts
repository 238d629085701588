import {fireEvent} from '@testing-library/react';
import type {StationForm} from '../../../../server/monitoring/resultForms';
import type {practice} from '../../../../server/testing';
import {field} from '../../../app/testing';
import {apiClient} from '../../../core/api/apiClient';
import {enqueue, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {formJob} from '../jobs';
import type {Race} from '../records';
import {jpeg, postingId} from '../testing';

/** Puts one of the agent's forms on the server. */
export function addForm(server: ReturnType<typeof practice>, race: Race, more: Partial<StationForm> = {}) {
  const form: StationForm = {
    id: `form-${race}`,
    electionId: 'general-election',
    race,
    areaCode: '047001',
    photoUrl: '',
    receivedAt: 0,
    agentFigures: {lines: [], rejectedVotes: 0, totalValidVotes: 0},
    decided: null,
    ...more,
  };
  server.world.stationForms.push(form);
  return form;
}

export const sendFormPhoto = async () => {
  const fields = {race: 'MNA', formType: '35A', areaCode: '047001', postingId, level: 'STATION'} as const;
  const photo = {uri: await jpeg(), type: 'image/jpeg'};
  await enqueue(formJob('general-election', fields, photo, 'Hall'), currentOwner());
  await retryNow();
};

/** Sends a photo of the same form as `sendFormPhoto`, but from a colleague's phone. */
export async function sendColleaguesPhoto({world}: ReturnType<typeof practice>) {
  const photo = new FormData();
  for (const [name, value] of Object.entries({race: 'MNA', areaCode: '047001', postingId})) {
    photo.set(name, value);
  }
  photo.set('photo', new Blob(['photo'], {type: 'image/jpeg'}));
  world.settings.wantsSignatures = false;
  await apiClient.uploadFile('/monitoring/elections/general-election/forms', photo);
  return world.stationForms.at(-1)!;
}

export const typeMnaNumbers = async (rejected = 4) => {
  const figures = {'Joy Cherono votes': 212, 'Ben Ochieng votes': 145, 'Rejected votes': rejected};
  for (const [label, votes] of Object.entries({...figures, 'Total valid votes': 357})) {
    fireEvent.change(await field(label), {target: {value: String(votes)}});
  }
};
