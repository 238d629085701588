import {html} from 'hono/html';
import {choice} from './core/page';
import type {EndpointFamily} from './core/server';

/** What the ML server can claim to see in a liveness check. A person chooses one of these on the practice page. */
const FACES = {
  follows: 'A face that follows the dot',
  still: 'A face that keeps still',
  none: 'No face',
  silent: 'Nothing: it never answers',
  unavailable: 'Nothing: it is out of service (503)',
};
export type FaceFinding = keyof typeof FACES;

/** What the ML server can claim to hear in a recording of three words. */
const HEARD_WORDS = {
  all: 'All the words',
  some: 'The first word only',
  silent: 'Nothing: it never answers',
  unavailable: 'Nothing: it is out of service (503)',
};
export type HearingFinding = keyof typeof HEARD_WORDS;

const WORDS = ['maji', 'shamba', "ng'ombe", 'asubuhi', 'mlima', 'barabara', 'river', 'market', 'teacher'];
const QUARTERS = ['UP', 'RIGHT', 'DOWN', 'LEFT'];
/** How many degrees a head moves round the circle from one frame to the next. */
const DEGREES_A_FRAME = 12;

const outOfService = {detail: 'Out of service'};

/** The ML server's side of the liveness check: it follows faces and listens to words. */
export const livenessJudge: EndpointFamily = ({ml, page}, world) => {
  ml.post('/liveness/analyze-frame', async context => {
    const form = await context.req.formData();
    if (!(form.get('frame') instanceof File)) return context.json({detail: 'frame is missing'}, 422);
    const {faceFinding} = world;
    if (faceFinding === 'silent') return new Promise<Response>(() => {});
    if (faceFinding === 'unavailable') return context.json(outOfService, 503);
    if (faceFinding === 'none') return context.json({face_detected: false, liveness_score: 0});
    const quarter = Math.max(0, QUARTERS.indexOf(String(form.get('target_direction'))));
    const sessionId = String(form.get('session_id'));
    const next = ((world.faceAngles[sessionId] ?? -DEGREES_A_FRAME) + DEGREES_A_FRAME) % 360;
    const angle = Math.floor(next / 90) === quarter ? next : quarter * 90;
    if (faceFinding === 'follows') world.faceAngles[sessionId] = angle;
    const challenge = {face_angle: angle, magnitude: faceFinding === 'follows' ? 0.3 : 0.01, warmup: false};
    return context.json({face_detected: true, liveness_score: 0.9, details: {challenge}});
  });

  ml.get('/voice/generate-words', context => {
    if (world.hearingFinding === 'unavailable') return context.json(outOfService, 503);
    const start = Math.floor(Math.random() * WORDS.length);
    const count = Number(context.req.query('count') ?? 3);
    return context.json({words: Array.from({length: count}, (_, i) => WORDS[(start + i) % WORDS.length])});
  });

  ml.post('/voice/transcribe-verify', async context => {
    const form = await context.req.formData();
    if (!(form.get('audio') instanceof File)) return context.json({detail: 'audio is missing'}, 422);
    const {hearingFinding} = world;
    if (hearingFinding === 'silent') return new Promise<Response>(() => {});
    if (hearingFinding === 'unavailable') return context.json(outOfService, 503);
    const words = String(form.get('expected_words')).split(',');
    const heard = hearingFinding === 'all' ? words : words.slice(0, 1);
    return context.json({passed: heard.length === words.length, matched_words: heard});
  });

  page.action('face-mood', ({choice: finding}) => {
    world.faceFinding = finding as FaceFinding;
  });
  page.action('hearing-mood', ({choice: finding}) => {
    world.hearingFinding = finding as HearingFinding;
  });
  page.section(
    'Faces and voices',
    () => html`
      ${choice('Whatever a face does, the ML server sees', 'face-mood', FACES, world.faceFinding)}
      ${choice('Whatever is said, it hears', 'hearing-mood', HEARD_WORDS, world.hearingFinding)}
    `,
  );
};
