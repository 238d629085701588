import type {Context} from 'hono';
import {ok, Refusal} from '../core/answers';
import {nowIn} from '../core/clock';
import type {RequestEnv} from '../core/server';
import {storeFile} from '../files';
import type {World} from '../world';
import type {Finding} from './findings';
import {type Evidence, openSessionIn, type VerificationSession} from './sessions';

const PHOTO = ['image/jpeg'];
const MAX_BYTES = 25_000_000;

/** Stores a photo or recording of a session, with what the server will find in it. */
export async function storeEvidence(
  world: World,
  context: Context<RequestEnv>,
  kind: keyof VerificationSession['evidence'],
  form: FormData,
  finding: Finding = world.identityFinding,
) {
  const session = openSessionIn(world, context);
  const file = form.get('file');
  if (file instanceof File && file.size > MAX_BYTES) {
    throw new Refusal(413, 'too_large', 'This file is too large.');
  }
  const kinds = kind === 'recording' ? [...PHOTO, 'video/mp4'] : PHOTO;
  const url = await storeFile(world, file, kinds, session.memberId);
  const evidence: Evidence = {url, at: nowIn(world), finding};
  session.evidence[kind] = evidence;
  return ok(context, {url});
}
