import {asList} from '../../src/core/readers';
import {badRequest, ok} from '../core/answers';
import type {EndpointFamily} from '../core/server';
import {storeFile} from '../files';
import type {Member} from '../members';
import type {World} from '../world';
import type {Attachment} from './conversations';

const PHOTOS = ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif'];

/** A file that a member has uploaded and may put into a message. */
export interface ChatFile extends Attachment {
  ownerId: string;
}

/** Returns the files for a message. The member must have uploaded them herself. */
export const attachmentsFrom = (world: World, member: Member, fileIds: unknown): Attachment[] =>
  asList(fileIds).map(fileId => {
    const file = world.chatFiles.find(({id, ownerId}) => id === fileId && ownerId === member.profile.id);
    if (!file) throw badRequest('This file does not exist.');
    const {ownerId: _, ...attachment} = file;
    return attachment;
  });

/** Files in conversations. Anybody who knows an address can open it without signing in, but nobody can guess one. */
export const chatFiles: EndpointFamily = ({api}, world) => {
  api.post('/chat/files', async context => {
    const file = (await context.req.formData()).get('file');
    const path = await storeFile(world, file, [...PHOTOS, 'application/pdf']);
    const {name, type, size} = file as File;
    const stored: ChatFile = {
      id: crypto.randomUUID(),
      ownerId: context.var.member.profile.id,
      kind: PHOTOS.includes(type) ? 'IMAGE' : 'DOCUMENT',
      url: new URL(`/api${path}`, context.req.url).href,
      name,
      sizeBytes: size,
    };
    world.chatFiles.push(stored);
    return ok(context, {fileId: stored.id});
  });
};
