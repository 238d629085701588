import {expect, test} from 'vitest';
import {type Composed, isComplete, newConversation} from './newConversation';

const esther = {id: 'esther', name: 'Esther', label: null, isStaff: false};
const ward = {level: 'WARD', code: '1368', name: 'Kangemi'};
const composed = (more: Partial<Composed>): Composed => ({
  title: '',
  body: '',
  people: [],
  everyone: false,
  areas: [],
  ...more,
});

test.each([
  [
    'a group without a first message',
    'GROUP',
    {title: ' Agents ', people: [esther]},
    true,
    {kind: 'GROUP', title: 'Agents', participantIds: ['esther']},
  ],
  ['a group whose name has one letter', 'GROUP', {title: ' A ', people: [esther]}, false, null],
  [
    'one person',
    'DIRECT',
    {title: 'left over', body: ' Hi ', people: [esther]},
    true,
    {kind: 'DIRECT', participantIds: ['esther'], body: 'Hi'},
  ],
  ['one person, with nothing to say', 'DIRECT', {body: ' ', people: [esther]}, false, null],
  [
    'everyone, whatever areas were chosen before',
    'ANNOUNCEMENT',
    {title: 'Rally', body: 'Come', everyone: true, areas: [ward]},
    true,
    {kind: 'ANNOUNCEMENT', title: 'Rally', audience: {all: true}, body: 'Come'},
  ],
  [
    'an area',
    'ANNOUNCEMENT',
    {title: 'Rally', body: 'Come', areas: [ward]},
    true,
    {kind: 'ANNOUNCEMENT', title: 'Rally', audience: {areas: [{level: 'WARD', code: '1368'}]}, body: 'Come'},
  ],
  ['nobody', 'ANNOUNCEMENT', {title: 'Rally', body: 'Come'}, false, null],
] as const)(
  'the form for writing to %s knows if it is complete, and what to send',
  (_, kind, more, complete, sent) => {
    const written = composed(more as Partial<Composed>);
    expect(isComplete(kind, written)).toBe(complete);
    if (sent) expect(newConversation(kind, written)).toEqual(sent);
  },
);
