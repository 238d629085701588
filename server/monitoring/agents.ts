import {html} from 'hono/html';
import {asList, asNumber, asText} from '../../src/core/readers';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {isoNow} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {type Member, memberById} from '../members';
import {sendPush} from '../push';
import type {World} from '../world';
import {type AgentReport, type Posting, STATIONS, TRAINING} from './postings';
import {formAt} from './resultForms';

/** Throws unless the member's organisation has agents. Only the first sample organisation does. */
function checkOrganisationHasAgents(world: World, {profile}: Member) {
  if (profile.organizationId !== world.organisations[0]!.id) {
    throw new Refusal(403, 'module_required', 'Your organisation does not use this.');
  }
}

export function postingOf(world: World, member: Member, postingId: unknown): Posting {
  const posting = world.postings.find(({id}) => id === postingId);
  if (posting?.memberId !== member.profile.id) throw notFound('This post is not yours.');
  return posting;
}

const latestReport = <Report extends AgentReport>(reports: readonly Report[], postingId: string) =>
  reports
    .filter(report => report.postingId === postingId)
    .sort((one, other) => Date.parse(one.at) - Date.parse(other.at))
    .at(-1) ?? null;

/** Party agents: their applications, training, postings to polling stations, and reports. */
export const agents: EndpointFamily = ({api, page}, world) => {
  api.get('/monitoring/me', context => {
    const {member} = context.var;
    checkOrganisationHasAgents(world, member);
    const agent = world.agents[member.profile.id] ?? null;
    const mine = world.postings.filter(({memberId}) => memberId === member.profile.id);
    const watched = world.watchedElections.filter(
      ({id, status}) => mine.some(({electionId}) => electionId === id) || (agent && status === 'LIVE'),
    );
    const elections = watched.map(({races, smsShortCode, ...election}) => {
      const postings = mine.filter(({electionId}) => electionId === election.id);
      return {
        election: {...election, settings: smsShortCode ? {smsShortCode} : {}},
        postings: postings.map(({memberId: _, electionId: __, ...posting}) => ({
          ...posting,
          lastCheckIn: latestReport(world.agentCheckIns, posting.id),
        })),
        // An agent can have two posts at one station.
        racesAtStation: [...new Set(postings.flatMap(({station}) => station?.code ?? []))].flatMap(
          stationCode =>
            races.map(({race, candidates}) => {
              const form = formAt(world, election.id, race, stationCode);
              return {
                race,
                stationCode,
                candidates,
                formStatus: form?.status ?? null,
                formId: form?.id ?? null,
              };
            }),
        ),
      };
    });
    return ok(context, {agent, elections});
  });

  api.post('/monitoring/agents/apply', context => {
    const {member} = context.var;
    checkOrganisationHasAgents(world, member);
    world.agents[member.profile.id] ??= {status: 'APPLIED', trainingScore: null};
    return ok(context, {});
  });

  api.post('/monitoring/postings/:id/confirm', context => {
    postingOf(world, context.var.member, context.req.param('id')).confirmedAt ??= isoNow(world);
    return ok(context, {});
  });

  api.get('/monitoring/elections/:id/training', context => {
    const quiz = TRAINING.quiz.map(({question, options}) => ({question, options}));
    const yourScore = world.agents[context.var.member.profile.id]?.trainingScore ?? null;
    return ok(context, {...TRAINING, quiz, yourScore});
  });

  api.post('/monitoring/elections/:id/training/submit', async context => {
    const agent = world.agents[context.var.member.profile.id];
    if (!agent) throw new Refusal(403, 'not_an_agent', 'Apply to be an agent first.');
    const answers = asList((await bodyOf(context)).answers);
    const correctCount = TRAINING.quiz.filter(
      ({correctOption}, index) => correctOption === answers[index],
    ).length;
    const score = Math.round((100 * correctCount) / TRAINING.quiz.length);
    agent.trainingScore = score;
    const passed = score >= TRAINING.passMark;
    if (passed && agent.status === 'VETTED') agent.status = 'TRAINED';
    return ok(context, {score, passed});
  });

  api.post('/monitoring/elections/:id/check-ins', async context => {
    const {postingId, kind, at, lat, lng} = await bodyOf(context);
    const {id} = postingOf(world, context.var.member, postingId);
    if (!['ARRIVED', 'OPENED', 'CLOSED', 'LEFT'].includes(asText(kind)))
      throw badRequest('No such check-in.');
    const checkIn = {
      postingId: id,
      kind: asText(kind),
      at: asText(at),
      lat: asNumber(lat),
      lng: asNumber(lng),
    };
    world.agentCheckIns.push(checkIn);
    return ok(context, checkIn);
  });

  api.post('/monitoring/elections/:id/turnout', async context => {
    const {postingId, votersSoFar, at} = await bodyOf(context);
    const {id, station} = postingOf(world, context.var.member, postingId);
    const voters = asNumber(votersSoFar);
    if (voters === null || voters > (station?.registeredVoters ?? Number.POSITIVE_INFINITY)) {
      throw badRequest('More voters than the station has.');
    }
    const turnout = {postingId: id, votersSoFar: voters, at: asText(at)};
    world.turnouts.push(turnout);
    return ok(context, turnout);
  });

  page.action('agent-status', ({memberId = '', status = ''}) => {
    const agent = world.agents[memberId];
    if (agent) agent.status = status;
  });
  page.action('give-post', ({memberId = ''}) => {
    const [election] = world.watchedElections.filter(({status}) => status === 'LIVE');
    if (!election) return;
    world.postings.push({
      id: crypto.randomUUID(),
      memberId,
      electionId: election.id,
      post: 'STATION_MAIN',
      station: STATIONS[0]!,
      area: {name: 'Kangemi'},
      confirmedAt: null,
    });
    const body = `You are posted to ${STATIONS[0]!.name}.`;
    sendPush(world, memberId, {title: 'New post', body}, {screen: 'mon.assignment', kind: 'mon.assignment'});
  });
  page.action('election-goes-live', ({id}) => {
    for (const election of world.watchedElections) if (election.id === id) election.status = 'LIVE';
  });

  page.section('Party agents', () => {
    const listItems = Object.entries(world.agents).map(([memberId, {status, trainingScore}]) => {
      const postings = world.postings.filter(posting => posting.memberId === memberId);
      const statusButton = (label: string, to: string) =>
        status !== to && button(label, 'agent-status', {memberId, status: to});
      return html`<li>
        <strong>${memberById(world, memberId)?.profile.fullName}</strong> <code>${status}</code>
        training ${trainingScore === null ? 'not done' : `${trainingScore}%`}
        ${postings.map(({id, station, area, confirmedAt}) => {
          const checkIn = latestReport(world.agentCheckIns, id);
          const turnout = latestReport(world.turnouts, id);
          return html`<br>${station?.name ?? area.name}: ${confirmedAt ? 'accepted' : 'not accepted yet'}
            ${checkIn && html`· ${checkIn.kind} at ${checkIn.at.slice(11, 16)} UTC`}
            ${turnout && html`· ${turnout.votersSoFar} have voted`}`;
        })}
        <span class="row">
          ${statusButton('Accept', 'VETTED')} ${statusButton('Turn down', 'REJECTED')}
          ${button('Post to a station', 'give-post', {memberId})}
        </span>
      </li>`;
    });
    const waiting = world.watchedElections.filter(({status}) => status === 'READY');
    return html`<ul>${listItems}</ul>
      ${waiting.map(({id, name}) => button(`${name} goes live`, 'election-goes-live', {id}))}`;
  });
};
