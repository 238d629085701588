import {sampleConsents} from './consent';
import type {Device, Release} from './devices';
import type {LoggedRequest} from './frame/requestLog';
import type {Session} from './frame/sessions';
import type {Trouble} from './frame/trouble';
import type {Message} from './messages';
import {sampleOrganisations} from './sample/organisations';
import {sampleMembers} from './sample/people';
import type {FailedSignIns} from './signIn';

/** Everything the practice server knows, as it stands when the server starts. */
export function createWorld() {
  const members = sampleMembers();
  return {
    settings: {
      accessTokenMinutes: 15,
      /** How long nobody may sign in after too many wrong tries. */
      blockedMinutes: 5,
    },
    /** How far the world's time runs ahead of the real one. */
    aheadMs: 0,
    organisations: sampleOrganisations(),
    members,
    consents: sampleConsents(members.map(({profile}) => profile.id)),
    sessions: [] as Session[],
    failedSignIns: {} as FailedSignIns,
    messages: [] as Message[],
    devices: [] as Device[],
    release: null as Release | null,
    troubles: [] as Trouble[],
    requests: [] as LoggedRequest[],
  };
}

export type World = ReturnType<typeof createWorld>;
