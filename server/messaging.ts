import {ok} from './frame/answers';
import type {Family} from './frame/server';

/** Chat and support: so far only that there is nothing. */
export const messaging: Family = ({api}) => {
  api.get('/chat/unread', context => ok(context, {total: 0, byConversation: {}}));
  api.get('/support/messages/mine', context => ok(context, {items: []}));
  api.get('/support/unread', context => ok(context, {messages: {mine: 0}, tickets: {mine: 0}}));
};
