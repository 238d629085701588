import {practice} from '../../server/testing';
import {apiClient} from '../core/api/apiClient';
import {enrolTablet} from './enrolment';
import {readMembers} from './records';
import {openStation} from './stationMode';

export const IN_PERSON = {method: 'IN_PERSON', reason: 'I know her'} as const;

/** Signs an officer in and makes her tablet a polling station. */
export async function atStation() {
  const server = practice();
  await server.signInAs('muthoni');
  const {organizationId} = server.world.members[0]!.profile;
  const code = {code: 'ABCDEFGH', label: 'Stream 1', organizationId: organizationId!, endsAt: Infinity};
  server.world.stationCodes.push(code);
  openStation(await enrolTablet('abcd-efgh'));
  return {
    server,
    find: async (name: string) => readMembers(await apiClient.stationSearch(name))[0]!,
    /** Returns an open election as it is offered to a member here. */
    optionOf: (title: string) => {
      const {id} = server.world.elections.find(election => election.title === title)!;
      return {id, title: '', state: 'ready', reason: '', needsFace: true, needsDocument: true};
    },
  };
}
