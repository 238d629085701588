import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {ok, Refusal} from '../core/answers';
import {isoNow, nowIn, SECOND} from '../core/clock';
import {button, choice} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {storeSpecimenCard, urlForPracticePage} from '../files';
import {sendSms} from '../messages';
import type {World} from '../world';
import {FINDINGS, type Finding, idPhotos, sessionView} from './findings';
import {acceptsEvidence, memberIn, openSessionIn, type Step, type VerificationSession} from './sessions';

/** What an officer can ask a member to do again. */
const REDO: Partial<Record<Step, string>> = {
  personal_info: 'Personal details',
  document_capture: 'ID card photos',
  selfie_with_id: 'Selfie',
  liveness: 'Liveness check',
  biometric_attestation: 'Fingerprint',
};

/** Updates sessions whose checks have ended. There is no timer, so call this before reading a status. */
export function settleChecks(world: World) {
  for (const session of world.verificationSessions) {
    const {status, checks} = session;
    if (status !== 'PROCESSING' || !checks || checks.endsAt > nowIn(world)) continue;
    session.status = checks.finding === 'fault' ? 'MANUAL_REVIEW' : 'ML_COMPLETE';
  }
}

/** Throws if something is missing that the automatic checks need. */
function checkComplete(world: World, session: VerificationSession) {
  const {profile} = memberIn(world, session);
  // The checks find no card in the photos. From now on, only newer photos count.
  if (world.identityFinding === 'noCard') session.wantsCardSince ??= nowIn(world);
  if (!idPhotos(world, session).usable) {
    const message = 'Quillmere has no photos of your ID card that it can use. Scan your card again.';
    throw new Refusal(409, 'id_photos_missing', message);
  }
  // A station doesn't ask for personal details: it checks only members whose details are on record.
  const hasDetails = session.officerId || profile.mrzVerified || session.completedSteps.personal_info;
  const missing =
    (!hasDetails && 'Your personal details are missing.') ||
    (!session.evidence.selfie && 'Your selfie has not arrived.') ||
    (!session.evidence.recording && 'Your liveness recording has not arrived.');
  if (missing) throw new Refusal(409, 'evidence_missing', missing);
}

/** The automatic checks, and the officer who decides after them. */
export const review: EndpointFamily = ({api, page}, world) => {
  // The response comes once the checks have ended. If the app stops waiting for it, the checks go on.
  api.post('/verification/sessions/:id/process', async context => {
    const session = openSessionIn(world, context);
    checkComplete(world, session);
    const startedAt = nowIn(world);
    const endsAt = startedAt + world.settings.identityCheckSeconds * SECOND;
    session.checks = {startedAt, endsAt, finding: world.identityFinding};
    session.status = 'PROCESSING';
    session.reviewNotes = undefined;
    session.reviewedAt = undefined;
    const {profile} = memberIn(world, session);
    Object.assign(profile, {kycStatus: 'PENDING_REVIEW', kycSubmittedAt: isoNow(world)});
    for (settleChecks(world); session.status === 'PROCESSING'; settleChecks(world)) {
      await new Promise(resolve => setTimeout(resolve, 200));
    }
    return ok(context, sessionView(world, session));
  });

  function decide(session: VerificationSession, decision: string, redo: string) {
    const {profile} = memberIn(world, session);
    const sendText = (text: string) => profile.phone && sendSms(world, profile.phone, text);
    session.reviewedAt = isoNow(world);
    if (decision === 'accept') {
      session.status = 'COMPLETED';
      session.completedAt = isoNow(world);
      const {front, back} = session.evidence;
      Object.assign(profile, {
        kycStatus: 'VERIFIED',
        kycVerifiedAt: isoNow(world),
        verificationLevel: session.level,
        ...(front && {documentFrontUrl: front.url, documentBackUrl: back?.url}),
      });
      const fingers = session.completedSteps.biometric_attestation ? 1 : 0;
      world.biometrics[profile.id] = {fingers, ...world.biometrics[profile.id], face: true};
      sendText('Your identity is verified. You can vote in your elections in Quillmere.');
    } else if (decision === 'refuse') {
      session.status = 'REJECTED';
      profile.kycStatus = 'REJECTED';
      sendText('Your identity was not approved. Open Quillmere to read why.');
    } else {
      session.status = 'REVISION_REQUESTED';
      profile.kycStatus = undefined;
      reopenStep(session, redo as Step);
      sendText('An officer asks you to change something in your identity check. Open Quillmere.');
    }
  }

  /** Makes the member do a step again: what she has sent for it no longer counts. */
  function reopenStep(session: VerificationSession, step: Step) {
    delete session.completedSteps.review_submit;
    // The step itself stays completed: only its photos are needed again.
    if (step === 'document_capture') session.wantsCardSince = nowIn(world);
    else delete session.completedSteps[step];
    if (step === 'selfie_with_id') delete session.evidence.selfie;
    if (step === 'liveness') delete session.evidence.recording;
  }

  page.action('decide', ({id, decision = '', notes = '', redo = ''}) => {
    const session = world.verificationSessions.find(known => known.id === id);
    if (!session || acceptsEvidence(session) || session.status === 'PROCESSING') return;
    session.reviewNotes = notes.trim() || undefined;
    decide(session, decision, redo);
  });
  // Lets somebody without a camera try the app.
  page.action('camera-steps', ({id}) => {
    const session = world.verificationSessions.find(known => known.id === id);
    if (!session || !acceptsEvidence(session)) return;
    const evidence = {
      url: storeSpecimenCard(world, session.memberId),
      at: nowIn(world),
      finding: world.identityFinding,
    };
    session.evidence = {front: evidence, back: evidence, selfie: evidence, recording: evidence};
    const done = {completed: true as const, completedAt: isoNow(world)};
    Object.assign(session.completedSteps, {document_capture: done, selfie_with_id: done, liveness: done});
  });
  page.action('identity-finding', ({choice: finding}) => {
    world.identityFinding = finding as Finding;
  });
  page.action('identity-seconds', ({seconds}) => {
    world.settings.identityCheckSeconds = Number(seconds) || 0;
  });

  const photo = (url: string | undefined, label: string) =>
    url &&
    html`<a href="${urlForPracticePage(url)}" target="_blank"><img src="${urlForPracticePage(url)}" alt="${label}" height="64"></a>`;

  const decisionForm = ({id}: VerificationSession) => html`
    <form method="post" action="/practice/do/decide">
      <input type="hidden" name="id" value="${id}">
      <label>Note to the member <textarea name="notes" rows="2"></textarea></label>
      <label>To do again
        <select name="redo">
          <option value="">nothing in particular</option>
          ${Object.entries(REDO).map(([step, words]) => html`<option value="${step}">${words}</option>`)}
        </select>
      </label>
      <span class="row">
        <button name="decision" value="accept">Accept</button>
        <button name="decision" value="change">Ask for changes</button>
        <button name="decision" value="refuse">Refuse</button>
      </span>
    </form>`;

  const CHECKS = {
    fraudPassed: 'card genuine',
    facePassed: 'face like the card',
    livenessPassed: 'living face',
  };

  function listItem(session: VerificationSession) {
    const {evidence, status, completedSteps, reviewNotes} = session;
    const {profile} = memberIn(world, session);
    const view: Record<string, unknown> = sessionView(world, session);
    const checks = Object.entries(CHECKS).filter(([check]) => typeof view[check] === 'boolean');
    const isWithOfficer = status === 'ML_COMPLETE' || status === 'MANUAL_REVIEW';
    return html`<li>
      <strong>${profile.fullName}</strong> <code>${status}</code><br>
      <small>${Object.keys(completedSteps).join(', ') || 'nothing sent yet'}</small><br>
      ${photo(evidence.front?.url ?? profile.documentFrontUrl, 'Front of the card')}
      ${photo(evidence.back?.url ?? profile.documentBackUrl, 'Back of the card')}
      ${photo(evidence.selfie?.url, 'Selfie')}
      ${evidence.recording && html`<a href="${urlForPracticePage(evidence.recording.url)}" target="_blank">Recording</a>`}
      ${checks.map(([check, words]) => html`<br><small>${view[check] ? '✓' : '✗'} ${words}</small>`)}
      ${reviewNotes && html`<br><small>“${asText(reviewNotes)}”</small>`}
      ${isWithOfficer && decisionForm(session)}
      ${acceptsEvidence(session) && button('Do the camera steps in their place', 'camera-steps', {id: session.id})}
    </li>`;
  }

  page.section('Identity checks', () => {
    settleChecks(world);
    return html`
      ${choice('In what members send from now on, the server finds', 'identity-finding', FINDINGS, world.identityFinding)}
      <form method="post" action="/practice/do/identity-seconds">
        <label>Seconds that the checks take
          <input name="seconds" type="number" min="0" value="${world.settings.identityCheckSeconds}">
        </label>
        <button>Set</button>
      </form>
      <ul>${world.verificationSessions.toReversed().map(listItem)}</ul>`;
  });
};
