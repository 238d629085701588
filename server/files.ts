import {badRequest, notFound} from './frame/answers';
import type {Family} from './frame/server';
import type {World} from './world';

/** A photo or recording that somebody sent in. */
export interface StoredFile {
  type: string;
  bytes: ArrayBuffer;
}

const specimenCard = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 172 108"><rect width="172" height="108" rx="8" fill="#dfe8dc"/>
  <circle cx="38" cy="52" r="16" fill="#7a8f85"/><path d="M16 92a22 22 0 0 1 44 0z" fill="#7a8f85"/>
  <path d="M76 40h76M76 56h60M76 72h68" stroke="#7a8f85" stroke-width="5"/></svg>`;

/** What stands for the card of everybody who was verified before the server started. */
export const sampleFiles = (): Record<string, StoredFile> => ({
  'sample-card': {type: 'image/svg+xml', bytes: new TextEncoder().encode(specimenCard).buffer},
});

/** Keeps a file and gives its address under the API's own. */
export async function keepFile(world: World, file: FormDataEntryValue | null, kinds: string[]) {
  if (!(file instanceof File) || file.size === 0) throw badRequest('A file is needed.');
  if (!kinds.includes(file.type)) throw badRequest(`The file must be ${kinds.join(' or ')}.`);
  const id = crypto.randomUUID();
  world.files[id] = {type: file.type, bytes: await file.arrayBuffer()};
  return `/public/files/${id}`;
}

/** Files by their addresses, which nobody can guess. */
export const files: Family = ({api}, world) => {
  api.get('/public/files/:id', context => {
    const file = world.files[context.req.param('id')];
    if (!file) throw notFound();
    return context.body(file.bytes, 200, {'Content-Type': file.type});
  });
};
