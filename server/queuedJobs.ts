import type {Context} from 'hono';
import type {ContentfulStatusCode} from 'hono/utils/http-status';
import {asNumber, asText} from '../src/core/readers';
import {bodyOf, notFound, ok, Refusal} from './core/answers';
import {isoNow} from './core/clock';
import type {EndpointFamily, RequestEnv} from './core/server';

/** A job from the app's queue, as it arrived. */
export interface QueuedJob {
  id: string;
  /** The name that the sender gave the job. */
  name: string;
  memberId: string;
  /** The job that this one belongs to. */
  parentId?: string;
  files: {field: string; name: string; size: number}[];
  at: string;
}

async function fieldsAndFiles(context: Context) {
  if (!context.req.header('Content-Type')?.startsWith('multipart/')) {
    return {fields: await bodyOf(context), files: []};
  }
  const parts = [...(await context.req.formData())];
  const texts = parts.filter(([, value]) => typeof value === 'string');
  const files = parts.flatMap(([field, value]) =>
    typeof value === 'string' ? [] : [{field, name: value.name, size: value.size}],
  );
  return {fields: Object.fromEntries(texts), files};
}

/** Takes any job, so that tests can count what arrives over bad connections. The app itself never sends these. */
export const queuedJobs: EndpointFamily = ({api}, world) => {
  const take = async (context: Context<RequestEnv>, parentId?: string) => {
    const {fields, files} = await fieldsAndFiles(context);
    const refuse = asNumber(fields.refuse);
    if (refuse) throw new Refusal(refuse as ContentfulStatusCode, 'refused', 'This is not accepted.');
    if (parentId && !world.queuedJobs.some(({id}) => id === parentId)) throw notFound();
    const job: QueuedJob = {
      id: crypto.randomUUID(),
      name: asText(fields.name),
      memberId: context.var.member.profile.id,
      parentId,
      files,
      at: isoNow(world),
    };
    world.queuedJobs.push(job);
    return ok(context, {job: {id: job.id}});
  };
  api.post('/queued-jobs', context => take(context));
  api.post('/queued-jobs/signed', context => take(context));
  api.post('/queued-jobs/:parentId/parts', context => take(context, context.req.param('parentId')));
};
