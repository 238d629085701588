import type {EndpointFamily} from '../core/server';
import {chat} from './chat';
import {chatFiles} from './chatFiles';
import {chatManagement} from './chatManagement';
import {otherPeople} from './otherPeople';
import {tickets} from './tickets';

/** Chat and support. */
export const messaging: EndpointFamily = (server, world) => {
  for (const family of [otherPeople, chat, chatManagement, chatFiles, tickets]) family(server, world);
};
