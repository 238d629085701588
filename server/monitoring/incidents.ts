import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import type {Incident} from '../../src/field/agents/incidents/Incident';
import {badRequest, bodyOf, notFound, ok} from '../core/answers';
import {isoNow} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {storeFile, urlForPracticePage} from '../files';
import {publish} from '../liveUpdates';
import {sendPush} from '../push';
import type {World} from '../world';
import {postingOf} from './agents';

export interface ReportedIncident extends Incident {
  memberId: string;
  stationCode: string;
  createdAt: string;
}

const NEXT_STEPS: Record<string, {label: string; event: string; note: string}> = {
  ACKNOWLEDGED: {label: 'Seen', event: 'ACKNOWLEDGED', note: ''},
  ASSIGNED: {label: 'Give to Faith', event: 'ASSIGNED', note: 'Faith Chelimo is on her way.'},
  RESOLVED: {label: 'Resolve', event: 'RESOLVED', note: ''},
};

/** Incidents that agents report from their stations, and how headquarters handles them. */
export const incidents: EndpointFamily = ({api, page}, world: World) => {
  const addEvent = (incident: ReportedIncident, kind: string, note = '') =>
    incident.events.push({id: crypto.randomUUID(), kind, note, createdAt: isoNow(world)});
  const ownIncident = (id: string, memberId: string) => {
    const incident = world.incidents.find(known => known.id === id && known.memberId === memberId);
    if (!incident) throw notFound('There is no such incident.');
    return incident;
  };

  api.post('/monitoring/elections/:id/incidents', async context => {
    const body = await bodyOf(context);
    const text = (name: string) => asText(body[name]);
    postingOf(world, context.var.member, body.postingId);
    if (text('title').length < 3) throw badRequest('An incident needs a title.');
    const incident: ReportedIncident = {
      id: crypto.randomUUID(),
      electionId: context.req.param('id'),
      memberId: context.var.member.profile.id,
      stationCode: text('stationCode'),
      title: text('title'),
      category: text('category'),
      severity: text('severity'),
      status: 'REPORTED',
      occurredAt: text('occurredAt'),
      description: text('description'),
      resolution: '',
      assignedToName: '',
      media: [],
      events: [],
      createdAt: isoNow(world),
    };
    addEvent(incident, 'REPORTED');
    world.incidents.push(incident);
    return ok(context, incident);
  });

  api.get('/monitoring/incidents/:id', context =>
    ok(context, ownIncident(context.req.param('id'), context.var.member.profile.id)),
  );

  api.post('/monitoring/incidents/:id/media', async context => {
    const {id} = context.var.member.profile;
    const incident = ownIncident(context.req.param('id'), id);
    const body = await context.req.formData();
    const file = await storeFile(world, body.get('file'), ['image/jpeg', 'video/mp4'], id);
    const media = {id: crypto.randomUUID(), kind: asText(body.get('kind')), url: urlForPracticePage(file)};
    incident.media.push(media);
    addEvent(incident, 'MEDIA_ADDED');
    return ok(context, media);
  });

  page.action('handle-incident', ({id = '', status = ''}) => {
    const incident = world.incidents.find(known => known.id === id);
    const step = NEXT_STEPS[status];
    if (!incident || !step) return;
    incident.status = status;
    if (status === 'ASSIGNED') incident.assignedToName = 'Faith Chelimo';
    if (status === 'RESOLVED') incident.resolution = 'The presiding officer has put it right.';
    addEvent(incident, step.event, step.note);
    publish(world, `mon:${incident.electionId}`, 'mon.incident.updated', {id});
    const data = {screen: 'mon.incident', kind: 'mon.incident', incidentId: id};
    sendPush(world, incident.memberId, {title: incident.title, body: 'There is news on your report.'}, data);
  });

  page.section('Incidents', () =>
    world.incidents.length
      ? html`<ul>${world.incidents.toReversed().map(
          ({id, title, severity, status, description, stationCode, media}) => html`<li>
            <strong>${title}</strong> <code>${severity}</code> <code>${status}</code> ${stationCode}<br>
            ${description} ${media.map(({url, kind}) => html`<a href="${url}" target="_blank">${kind}</a> `)}
            <span class="row">
              ${Object.entries(NEXT_STEPS).map(
                ([next, {label}]) => next !== status && button(label, 'handle-incident', {id, status: next}),
              )}
            </span>
          </li>`,
        )}</ul>`
      : html`<p>What agents report shows here.</p>`,
  );
};
