import {badRequest, notFound} from './core/answers';
import type {EndpointFamily} from './core/server';
import type {Member} from './members';
import type {World} from './world';

/** An uploaded file, such as a photo. */
export interface StoredFile {
  type: string;
  bytes: ArrayBuffer;
  /** The only member who may see the file. If missing, anybody who knows the address may see it. */
  ownerId?: string;
}

const specimenCard = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 172 108"><rect width="172" height="108" rx="8" fill="#dfe8dc"/>
  <circle cx="38" cy="52" r="16" fill="#7a8f85"/><path d="M16 92a22 22 0 0 1 44 0z" fill="#7a8f85"/>
  <path d="M76 40h76M76 56h60M76 72h68" stroke="#7a8f85" stroke-width="5"/></svg>`;

const specimenPhoto = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path d="M0 0h96v96H0z" fill="#c9ded3"/>
  <path d="M14 96a34 32 0 0 1 68 0z" fill="#1f6f54"/><path d="M40 50h16v18a8 8 0 0 1-16 0z" fill="#6b3f26"/>
  <circle cx="48" cy="36" r="20" fill="#2b1b12"/><ellipse cx="48" cy="41" rx="15" ry="18" fill="#7d4c30"/></svg>`;

const PUBLIC_PATH = '/public/files/';
const PRIVATE_PATH = '/files/';
const idIn = (url: string) => url.slice(url.lastIndexOf('/') + 1);

const svgFile = (picture: string, ownerId?: string): StoredFile => ({
  type: 'image/svg+xml',
  bytes: new TextEncoder().encode(picture).buffer,
  ownerId,
});
const cardFile = (ownerId: string) => svgFile(specimenCard, ownerId);

/** A candidate's photo, and a drawing in place of the ID card of everybody who was verified before the start. */
export const sampleFiles = (members: Member[]): Record<string, StoredFile> => ({
  [idIn(samplePhotoUrl)]: svgFile(specimenPhoto),
  ...Object.fromEntries(
    members
      .filter(({profile}) => profile.documentFrontUrl)
      .map(({profile: {id, documentFrontUrl}}) => [idIn(documentFrontUrl!), cardFile(id)]),
  ),
});
export const samplePhotoUrl = `${PUBLIC_PATH}portrait`;
export const sampleCardUrl = (memberId: string) => `${PRIVATE_PATH}card-${memberId}`;

/** Stores a drawing in place of a photo of the member's ID card, and returns its address. */
export function storeSpecimenCard(world: World, ownerId: string) {
  world.files[idIn(sampleCardUrl(ownerId))] = cardFile(ownerId);
  return sampleCardUrl(ownerId);
}

/** Stores a file and returns its path under "/api". */
export async function storeFile(
  world: World,
  file: FormDataEntryValue | null,
  kinds: string[],
  ownerId?: string,
) {
  if (!(file instanceof File) || file.size === 0) throw badRequest('A file is needed.');
  if (!kinds.includes(file.type)) throw badRequest(`The file must be ${kinds.join(' or ')}.`);
  const id = crypto.randomUUID();
  world.files[id] = {type: file.type, bytes: await file.arrayBuffer(), ownerId};
  return `${ownerId ? PRIVATE_PATH : PUBLIC_PATH}${id}`;
}

/**
 * False for a file that belongs to a member already. This doesn't check that the file exists: some tests register with
 * invented addresses.
 */
export const isUnclaimedFile = (world: World, url: string) =>
  url.startsWith(PUBLIC_PATH) && !world.files[idIn(url)]?.ownerId;

/** Makes a photo from a registration visible to the new member alone. Returns its new address. */
export function claimFile(world: World, url: string, ownerId: string): string {
  const id = idIn(url);
  const file = world.files[id];
  if (file) file.ownerId = ownerId;
  return `${PRIVATE_PATH}${id}`;
}

/** Returns an address that works without an access token, for the practice page. */
export const urlForPracticePage = (url: string) => `/practice/files/${idIn(url)}`;

/** Returns an address of the file on another origin, since organisations keep such files apart from their servers. */
export const urlInStorage = (url: string, requestUrl: string) =>
  new URL(urlForPracticePage(url), requestUrl.replace('//localhost', '//storage.localhost')).href;

/** Serves the stored files. */
export const files: EndpointFamily = ({api, page}, world) => {
  const answerWith = (file: StoredFile | undefined) => {
    if (!file) throw notFound();
    // An uploaded file may contain scripts. These headers keep them from running if the file is opened in a tab.
    const safetyHeaders = {'X-Content-Type-Options': 'nosniff', 'Content-Security-Policy': 'sandbox'};
    return new Response(file.bytes, {headers: {'Content-Type': file.type, ...safetyHeaders}});
  };
  api.get(`${PUBLIC_PATH}:id`, context => {
    const file = world.files[context.req.param('id')];
    return answerWith(file?.ownerId ? undefined : file);
  });
  api.get(`${PRIVATE_PATH}:id`, context => {
    const file = world.files[context.req.param('id')];
    return answerWith(file?.ownerId === context.var.member.profile.id ? file : undefined);
  });
  page.routes.get('/files/:id', context => answerWith(world.files[context.req.param('id')]));
};
