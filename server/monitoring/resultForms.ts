import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {type FormFigures, readFigures} from '../../src/field/agents/forms/figures';
import {RACES, type Race} from '../../src/field/agents/records';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {nowIn, SECOND} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {storeFile, urlForPracticePage} from '../files';
import {publish} from '../liveUpdates';
import type {World} from '../world';
import {postingOf} from './agents';

/** One photo of a result form, with what was read from it and decided on it. */
export interface StationForm {
  id: string;
  electionId: string;
  race: Race;
  areaCode: string;
  photoUrl: string;
  receivedAt: number;
  agentFigures: FormFigures | null;
  /** Headquarters' decision. SUPERSEDED: a newer photo has replaced this one. */
  decided: 'VERIFIED' | 'REJECTED' | 'SUPERSEDED' | null;
}

/** Result figures that came by SMS. `understood` is null if they couldn't be read. */
export interface SmsResult {
  text: string;
  understood: string | null;
}

const candidatesOf = (world: World, electionId: string, race: string) =>
  world.watchedElections.find(({id}) => id === electionId)?.races.find(entry => entry.race === race)
    ?.candidates ?? [];

/**
 * Returns the figures on the paper form. The practice server can't read photos, so they are the same for every photo.
 */
function paperFigures(world: World, electionId: string, race: string): FormFigures {
  const lines = candidatesOf(world, electionId, race).map(({id}, index) => ({
    candidateId: id,
    votes: [212, 145, 38][index]!,
  }));
  return {lines, rejectedVotes: 4, totalValidVotes: lines.reduce((sum, {votes}) => sum + votes, 0)};
}

const isSame = (one: FormFigures, other: FormFigures) => JSON.stringify(one) === JSON.stringify(other);

/** Returns a form as the app gets it. Its figures appear some seconds after the photo. */
function formView(world: World, form: StationForm) {
  const {id, electionId, race, photoUrl, receivedAt, agentFigures, decided} = form;
  const isRead = nowIn(world) - receivedAt >= world.settings.formReadingSeconds * SECOND;
  const paper = paperFigures(world, electionId, race);
  const comparison = isRead && agentFigures ? (isSame(agentFigures, paper) ? 'MATCH' : 'MISMATCH') : null;
  const statusByReading = !isRead
    ? 'READING'
    : comparison === 'MATCH'
      ? 'AGENT_CONFIRMED'
      : comparison
        ? 'NEEDS_REVIEW'
        : 'READ';
  return {
    id,
    status: decided ?? statusByReading,
    photoUrl,
    lines: candidatesOf(world, electionId, race).map(candidate => ({
      candidateId: candidate.id,
      candidateName: candidate.name,
      partyAbbrev: candidate.partyAbbrev,
      aiVotes: isRead ? paper.lines.find(({candidateId}) => candidateId === candidate.id)!.votes : null,
    })),
    readerFigures: isRead ? paper : null,
    agentFigures,
    comparison,
    howChecked: 'Checked by headquarters.',
    checks: [
      {code: 'stamp', ok: decided !== 'REJECTED', detail: 'The station’s stamp is not in the photo.'},
      {code: 'sharp', ok: true, detail: 'The photo is not sharp.'},
    ],
    registeredVoters: null,
  };
}

/** Returns the newest form of a race at a station. */
export function formAt(world: World, electionId: string, race: string, areaCode: string) {
  const form = world.stationForms.findLast(
    known =>
      known.electionId === electionId &&
      known.race === race &&
      known.areaCode === areaCode &&
      known.decided !== 'SUPERSEDED',
  );
  return form ? formView(world, form) : null;
}

/** Result forms: their photos, what headquarters decides on them, and figures that come by SMS. */
export const resultForms: EndpointFamily = ({api, page}, world) => {
  const publishForm = (form: StationForm) =>
    publish(world, `mon:${form.electionId}`, 'mon.form.updated', formView(world, form));

  api.post('/monitoring/elections/:id/forms', async context => {
    const electionId = context.req.param('id');
    const body = await context.req.formData();
    const text = (name: string) => asText(body.get(name));
    const {station} = postingOf(world, context.var.member, text('postingId'));
    const race = text('race') as Race;
    if (station?.code !== text('areaCode')) throw badRequest('This station is not yours.');
    if (!candidatesOf(world, electionId, race).length) throw badRequest('This race is not counted here.');
    const earlier = world.stationForms.filter(
      form => form.electionId === electionId && form.race === race && form.areaCode === station.code,
    );
    if (earlier.some(({decided}) => decided === 'VERIFIED')) {
      throw new Refusal(409, 'already_verified', 'This form is verified already. It needs no new photo.');
    }
    const photo = await storeFile(world, body.get('photo'), ['image/jpeg'], context.var.member.profile.id);
    for (const form of earlier) {
      form.decided = 'SUPERSEDED';
      publishForm(form);
    }
    const form: StationForm = {
      id: crypto.randomUUID(),
      electionId,
      race,
      areaCode: station.code,
      photoUrl: urlForPracticePage(photo),
      receivedAt: nowIn(world),
      agentFigures: null,
      decided: null,
    };
    world.stationForms.push(form);
    return ok(context, formView(world, form));
  });

  /** Returns a form to every agent of its station: one may go on with what a colleague has sent. */
  const formOf = (id: string, memberId: string) => {
    const form = world.stationForms.find(known => known.id === id);
    const isFromHerStation = world.postings.some(
      posting =>
        posting.memberId === memberId &&
        posting.electionId === form?.electionId &&
        posting.station?.code === form.areaCode,
    );
    if (!form || !isFromHerStation) throw notFound('There is no such form.');
    return form;
  };
  api.get('/monitoring/forms/:id', context =>
    ok(context, formView(world, formOf(context.req.param('id'), context.var.member.profile.id))),
  );

  api.post('/monitoring/forms/:id/confirm', async context => {
    const form = formOf(context.req.param('id'), context.var.member.profile.id);
    const figures = readFigures(await bodyOf(context));
    if (form.decided) throw new Refusal(409, 'form_decided', 'This form takes no numbers any more.');
    if (figures?.lines.length !== candidatesOf(world, form.electionId, form.race).length) {
      throw badRequest('A candidate’s votes are missing.');
    }
    form.agentFigures = figures;
    publishForm(form);
    return ok(context, formView(world, form));
  });

  page.action('decide-form', ({id, decided}) => {
    for (const form of world.stationForms) {
      if (form.id !== id) continue;
      form.decided = decided as StationForm['decided'];
      publishForm(form);
    }
  });
  page.action('result-sms', ({text = ''}) => {
    world.smsResults.push({text, understood: readResultSms(world, text)});
  });

  page.section('Results forms', () => {
    const [election] = world.watchedElections.filter(({status}) => status === 'LIVE');
    const paper = election?.races.map(({race, candidates}) => {
      const {lines, rejectedVotes, totalValidVotes} = paperFigures(world, election.id, race);
      const votes = lines.map(({votes: count}, index) => `${candidates[index]!.name} ${count}`).join(', ');
      return html`<li>Form ${RACES[race].stationForm}: ${votes}; rejected ${rejectedVotes}, total ${totalValidVotes}</li>`;
    });
    const photoItems = world.stationForms.toReversed().map(form => {
      const {id, race, areaCode, photoUrl, decided} = form;
      return html`<li class="row">
        <img src="${photoUrl}" alt="" height="80">
        ${RACES[race].stationForm}, station ${areaCode} <code>${formView(world, form).status}</code>
        ${!decided && button('Verify', 'decide-form', {id, decided: 'VERIFIED'})}
        ${!decided && button('Reject', 'decide-form', {id, decided: 'REJECTED'})}
      </li>`;
    });
    return html`<p>This is what the paper forms say. The reader “reads” it from whatever photo comes.</p>
      <ul>${paper}</ul>
      <h3>Photos</h3>
      <ul>${photoItems}</ul>
      <h3>Numbers by SMS</h3>
      <form method="post" action="/practice/do/result-sms">
        <label>Text to ${election?.smsShortCode} <input name="text" placeholder="QM 047001 P 212 145 38 R 4"></label>
        <button>Send</button>
      </form>
      <ul>${world.smsResults.map(({text, understood}) => html`<li><code>${text}</code> ${understood ?? 'not understood'}</li>`)}</ul>`;
  });
};

/** Reads "QM 047001 P 212 145 38 R 4": station, race, the votes of each candidate in order, rejected votes. */
function readResultSms(world: World, text: string): string | null {
  const [, station, code, counts, rejected] = /^QM (\S+) ([A-Z]+) ([\d ]+) R (\d+)$/.exec(text.trim()) ?? [];
  const [race] = Object.entries(RACES).find(([, {smsCode}]) => smsCode === code) ?? [];
  const election = world.watchedElections.find(({status}) => status === 'LIVE');
  const candidates = race && election ? candidatesOf(world, election.id, race) : [];
  const votes = counts?.split(' ') ?? [];
  if (!race || votes.length !== candidates.length) return null;
  const lines = candidates.map(({name}, index) => `${name} ${votes[index]}`);
  return `Station ${station}, ${RACES[race as Race].label}: ${lines.join(', ')}; rejected ${rejected}`;
}
