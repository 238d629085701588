import {asList, asRecord, isRecord} from '../../readers';
import {rejectEmpty} from '../answers';
import type {HttpClient} from '../HttpClient';
import type {IdempotencyKey} from '../IdempotencyKey';
import {query, supportQuery} from './query';

const OPEN_TO_MEMBERS = ['ACTIVE', 'PENDING_VERIFICATION'];
const encoded = encodeURIComponent;

type SupportFilters = Record<string, string | number | undefined>;

/** Public data, the app itself, support and giving. */
export const organisationEndpoints = (client: HttpClient) => ({
  getPublicOrganizations: async () => {
    const answer = await client.request('GET', '/public/organizations');
    const inner = isRecord(answer) && !answer.organizations ? answer.data : answer;
    return asList(inner, 'organizations').filter(organisation =>
      OPEN_TO_MEMBERS.includes(String(asRecord(organisation).status)),
    );
  },
  getGeoCounties: () => client.request('GET', '/public/geo/counties').then(rejectEmpty),
  getGeoConstituencies: (countyCode: string) =>
    client.request('GET', `/public/geo/counties/${encoded(countyCode)}/constituencies`),
  getGeoWards: (constituencyCode: string) =>
    client.request('GET', `/public/geo/constituencies/${encoded(constituencyCode)}/wards`),
  checkAppUpdate: (platform: string, versionCode: number, channel = 'STABLE') =>
    client.request('GET', `/public/app/update-check${query({platform, versionCode, channel})}`),
  sendDeviceHeartbeat: async (heartbeat: object) => {
    await client.request('POST', '/public/app/devices/heartbeat', heartbeat);
  },

  supportTickets: (filters?: SupportFilters) =>
    client.request('GET', `/support/tickets/mine${supportQuery(filters)}`),
  supportTicket: (ticketId: string) => client.request('GET', `/support/tickets/mine/${encoded(ticketId)}`),
  supportCreateTicket: (
    ticket: {subject: string; category: string; priority: string; body: string},
    key: IdempotencyKey,
  ) => client.callOnce(key, 'POST', '/support/tickets/mine', ticket),
  supportReplyTicket: (ticketId: string, body: string, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', `/support/tickets/mine/${encoded(ticketId)}/messages`, {body}),
  supportConversations: ({unread, ...filters}: {search?: string; limit?: number; unread?: boolean} = {}) =>
    client.request(
      'GET',
      `/support/messages/mine${supportQuery({...filters, unread: unread ? 'true' : null})}`,
    ),
  supportUnread: () => client.request('GET', '/support/unread'),
  getSupportUnreadCounts: () => client.request('GET', '/support/unread'),

  fundraisingAppeals: () => client.request('GET', '/fundraising/me/appeals'),
  /** The caller keeps the key, because a gift outlives the page on which it was made. */
  fundraisingGive: (gift: object, idempotencyKey: string) =>
    client.call('POST', '/fundraising/me/give', gift, {timeoutMs: 30_000, idempotencyKey}),
  fundraisingContribution: (contributionId: string) =>
    client.request('GET', `/fundraising/me/contributions/${encoded(contributionId)}`),
  fundraisingGifts: () => client.request('GET', '/fundraising/me/gifts').then(rejectEmpty),
  fundraisingCancelRecurring: (giftId: string) =>
    client.change('POST', `/fundraising/me/recurring/${encoded(giftId)}/cancel`),
});
