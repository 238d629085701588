import {html} from 'hono/html';
import {asList, asText, isRecord} from '../src/core/readers';
import {OUTCOME_WORDS, OUTCOMES, type Outcome} from '../src/field/canvassing/records';
import {badRequest, bodyOf, notFound, ok, Refusal} from './core/answers';
import {button} from './core/page';
import type {EndpointFamily} from './core/server';
import {type SampleName, sampleId} from './sample/people';
import type {World} from './world';

interface Door {
  id: string;
  name: string;
  phone: string | null;
  wardName: string;
  stationName: string;
  position: number;
}

interface WalkList {
  id: string;
  name: string;
  assignedTo: string | null;
  assignedAt: string;
  doors: Door[];
}

/** One knock at a door. A repeated request has the same `clientRef` and counts once. */
export interface Knock {
  clientRef: string;
  doorId: string;
  outcome: Outcome;
  attemptedAt: string;
  memberId: string;
  note: string;
  answers: {questionId: string; choice: string}[];
}

const CAMPAIGN = {
  id: 'campaign-1',
  name: 'Turnout 2026',
  purpose: 'Remind members to verify themselves before voting opens.',
  status: 'ACTIVE',
  script: [
    {id: 'q1', prompt: 'Will you vote in the party election?', choices: ['Yes', 'Not sure', 'No']},
    {
      id: 'q2',
      prompt: 'Have you verified your identity in the app?',
      choices: ['Yes', 'Not yet', 'Needs help'],
    },
  ],
};

const NEIGHBOURS = [
  'Atieno Ouma',
  'Baraka Musyoka',
  'Chepkemoi Rotich',
  'Dida Guyo',
  'Elijah Mwangi',
  'Fatuma Ali',
];
const doorsOf = (list: number, stationName: string): Door[] =>
  NEIGHBOURS.map((name, index) => ({
    id: `door-${list}-${index + 1}`,
    name,
    phone: index % 2 ? null : `+25470000090${index}`,
    wardName: 'Kangemi',
    stationName: index < 4 ? stationName : 'Kangemi Primary School',
    position: index + 1,
  }));

const CANVASSERS: SampleName[] = ['omondi', 'amina', 'esther'];

export const sampleWalkLists = (): WalkList[] => [
  {
    id: 'walk-1',
    name: 'Kangemi, upper side',
    assignedTo: sampleId('omondi'),
    assignedAt: '2026-12-20T06:00:00.000Z',
    doors: doorsOf(1, 'Kangemi Social Hall'),
  },
  {
    id: 'walk-2',
    name: 'Kangemi, market',
    assignedTo: sampleId('amina'),
    assignedAt: '2026-12-21T06:00:00.000Z',
    doors: doorsOf(2, 'Kangemi Market'),
  },
];

/** Walk lists, and what canvassers record at the doors. */
export const canvassing: EndpointFamily = ({api, page}, world: World) => {
  /** Returns the knocks at a door, the newest first. */
  const knocksAt = (doorId: string) =>
    world.knocks
      .filter(knock => knock.doorId === doorId)
      .sort((one, other) => other.attemptedAt.localeCompare(one.attemptedAt));
  const listsOf = (memberId: string) => world.walkLists.filter(({assignedTo}) => assignedTo === memberId);

  api.get('/canvass/me', context => {
    const {id} = context.var.member.profile;
    const lists = listsOf(id).map(({doors, assignedTo: _, ...list}) => ({
      ...list,
      campaign: CAMPAIGN,
      doorCount: doors.length,
      attempted: doors.filter(door => knocksAt(door.id).length).length,
    }));
    return ok(context, {canWalk: CANVASSERS.some(name => sampleId(name) === id), lists});
  });

  api.get('/canvass/walk-lists/:id', context => {
    const list = world.walkLists.find(({id}) => id === context.req.param('id'));
    if (!list) throw notFound('There is no such list.');
    if (list.assignedTo !== context.var.member.profile.id) {
      throw new Refusal(409, 'list_taken_back', 'Your coordinator gave this list to somebody else.');
    }
    const doors = list.doors.map(door => {
      const [last, ...earlier] = knocksAt(door.id);
      return {
        ...door,
        lastOutcome: last?.outcome ?? null,
        lastAttemptAt: last?.attemptedAt ?? null,
        attemptCount: earlier.length + (last ? 1 : 0),
      };
    });
    const {id, name, assignedAt} = list;
    return ok(context, {list: {id, name, assignedAt}, campaign: CAMPAIGN, doors});
  });

  api.post('/canvass/attempts', async context => {
    const {clientRef, doorId, outcome, attemptedAt, note, answers} = await bodyOf(context);
    const existing = world.knocks.find(knock => knock.clientRef === clientRef);
    if (existing) return ok(context, {id: existing.clientRef});
    if (!asText(clientRef) || !OUTCOMES.includes(outcome as Outcome)) throw badRequest('No such outcome.');
    if (!world.walkLists.some(({doors}) => doors.some(({id}) => id === doorId))) {
      throw notFound('This door is on no list.');
    }
    world.knocks.push({
      clientRef: asText(clientRef),
      doorId: asText(doorId),
      outcome: outcome as Outcome,
      attemptedAt: asText(attemptedAt),
      memberId: context.var.member.profile.id,
      note: asText(note),
      answers: asList(answers)
        .filter(isRecord)
        .map(answer => ({questionId: asText(answer.questionId), choice: asText(answer.choice)})),
    });
    return ok(context, {id: clientRef});
  });

  page.action('take-back-list', ({id}) => {
    for (const list of world.walkLists) if (list.id === id) list.assignedTo = null;
  });
  page.section(
    'Canvassing',
    () => html`<ul>
      ${world.walkLists.map(({id, name, doors, assignedTo}) => {
        const knocked = doors.filter(door => knocksAt(door.id).length).length;
        return html`<li class="row">
          ${name}: ${knocked} of ${doors.length} doors
          ${assignedTo ? button('Take the list back', 'take-back-list', {id}) : 'given to nobody'}
        </li>`;
      })}
      ${world.knocks.map(({doorId, outcome, note, answers}) => {
        const door = world.walkLists.flatMap(({doors}) => doors).find(({id}) => id === doorId);
        const said = answers.map(({choice}) => choice).join(', ');
        return html`<li>${door?.name}: ${OUTCOME_WORDS[outcome]} ${said && `(${said})`} ${note}</li>`;
      })}
    </ul>`,
  );
};
