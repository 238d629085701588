import {HOUR, MINUTE} from '../core/clock';
import {mbuyu} from '../sample/organisations';
import {type SampleName, sampleId} from '../sample/people';
import type {StoredConversation, StoredMessage} from './conversations';

const numbered = (kind: string, number: number) =>
  `c0000000-0000-4000-8000-${kind}${String(number).padStart(11, '0')}`;

/** The ids of the sample conversations, so that tests can open them. */
export const sampleConversationId = {
  desk: numbered('0', 1),
  direct: numbered('0', 2),
  group: numbered('0', 3),
  news: numbered('0', 4),
  card: numbered('0', 5),
  phone: numbered('0', 6),
};

const conversation = (
  name: keyof typeof sampleConversationId,
  people: SampleName[],
  more: Pick<StoredConversation, 'kind' | 'title'> & Partial<StoredConversation>,
): StoredConversation => ({
  id: sampleConversationId[name],
  organizationId: mbuyu.id,
  peopleIds: people.map(sampleId),
  startedBy: sampleId(people[0] ?? 'khadija'),
  closedAt: null,
  pausedUntil: null,
  mutedUntil: {},
  // Amina has read everything, and so have those who wrote to her.
  readUpTo: Object.fromEntries(
    (name === 'group' || name === 'news' ? ['amina'] : [...people, 'khadija']).map(reader => [
      sampleId(reader as SampleName),
      sampleMessages().length,
    ]),
  ),
  ...more,
});

const inGroup: SampleName[] = ['khadija', 'amina', 'esther', 'omondi', 'grace'];

export const sampleConversations = (): StoredConversation[] => [
  conversation('group', inGroup, {kind: 'GROUP', title: 'Kangemi volunteers'}),
  conversation('news', [], {kind: 'ANNOUNCEMENT', title: 'Primaries on Saturday', audience: {all: true}}),
  conversation('direct', ['amina', 'esther'], {kind: 'DIRECT', title: ''}),
  conversation('desk', ['amina'], {kind: 'DESK', title: 'My branch'}),
  conversation('card', ['amina'], {
    kind: 'DESK',
    title: 'Your member card is ready',
    startedBy: sampleId('khadija'),
  }),
  conversation('phone', ['amina'], {
    kind: 'DESK',
    title: 'My new phone number',
    closedAt: new Date(Date.now() - HOUR).toISOString(),
  }),
];

/** Messages for the group. Only Amina has read them. */
const CHATTER = [
  'Who opens the hall tomorrow?',
  'I have the keys. Seven o’clock?',
  'Seven is good. Bring the extension cable, please.',
  'Mimi nitaleta viti kumi na mbili.',
  'Asante sana!',
  'The banner is at the printer’s. I’ll fetch it on the way.',
  'Two more people from Kondele want to help at the door.',
  'Tell them to come at half past six, so that we can show them the scanner.',
  'Will there be tea?',
  'There is always tea.',
];
const GROUP_MESSAGES = 120;

export function sampleMessages(): StoredMessage[] {
  const written: [keyof typeof sampleConversationId, SampleName, string][] = [
    [
      'news',
      'khadija',
      'Voting in the primaries opens on Saturday at seven. Your phone is your polling station.',
    ],
    ...Array.from(
      {length: GROUP_MESSAGES},
      (_, index): [keyof typeof sampleConversationId, SampleName, string] => [
        'group',
        inGroup.filter(name => name !== 'amina')[index % 4]!,
        CHATTER[index % CHATTER.length]!,
      ],
    ),
    ['phone', 'amina', 'I have a new number since Monday. Do I have to tell you?'],
    ['phone', 'khadija', 'Thank you, we have it from your profile already.'],
    ['card', 'khadija', 'You can fetch it at the Westlands office from Tuesday, between nine and four.'],
    ['direct', 'amina', 'Are you going to the branch meeting?'],
    ['direct', 'esther', 'Ndiyo, tuonane pale saa nane.'],
    ['desk', 'amina', 'I have moved to Kisumu. Which branch do I belong to now?'],
    ['desk', 'khadija', 'Kisumu Central. We have changed it for you; you can see it in your profile.'],
  ];
  const firstAt = Date.now() - (written.length + 30) * 7 * MINUTE;
  return written.map(([name, sender, body], index) => ({
    id: numbered('1', index + 1),
    number: index + 1,
    conversationId: sampleConversationId[name],
    senderId: sampleId(sender),
    fromStaff: name !== 'group' && name !== 'direct' && sender === 'khadija',
    body,
    replyToId: null,
    attachments: [],
    gone: null,
    pinned: name === 'group' && index === 3,
    createdAt: new Date(firstAt + index * 7 * MINUTE).toISOString(),
  }));
}
