import type {EndpointFamily} from '../core/server';
import {chatChanges} from './changes';
import {chat} from './chat';
import {chatFiles} from './chatFiles';
import {otherPeople} from './otherPeople';
import {tickets} from './tickets';

/** Chat and support. */
export const messaging: EndpointFamily = (server, world) => {
  for (const family of [otherPeople, chat, chatChanges, chatFiles, tickets]) family(server, world);
};
