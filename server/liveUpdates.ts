import {asList, asText} from '../src/core/readers';
import {bodyOf, ok, Refusal} from './core/answers';
import {isoNow, MINUTE, nowIn} from './core/clock';
import {type EventStream, openEventStream} from './core/eventStream';
import type {EndpointFamily} from './core/server';
import {type Member, memberById} from './members';
import {canRead} from './messaging/conversations';
import type {World} from './world';

/** Lets a session open one event stream. */
export interface StreamTicket {
  ticket: string;
  channels: string[];
  sessionId: string;
  endsAt: number;
}

export interface LiveStream extends Pick<EventStream, 'send' | 'close'> {
  channels: string[];
  sessionId: string;
}

/** Who may listen to a channel, by the kind of channel (the word before the colon). */
const mayFollow: Record<string, (world: World, member: Member, id: string) => boolean> = {
  user: (_, {profile}, id) => profile.id === id,
  chat: (world, member, id) => {
    const conversation = world.conversations.find(known => known.id === id);
    return conversation !== undefined && canRead(conversation, member);
  },
  mon: (world, {profile}, id) =>
    world.postings.some(({electionId, memberId}) => electionId === id && memberId === profile.id) ||
    world.elections.some(
      election => election.id === id && election.organizationId === profile.organizationId,
    ),
};

/**
 * Sends a live update to everybody who listens to a channel, such as `user:` and a member's id. If `payload` is a
 * function, it returns the payload for one listener, or undefined to send her nothing.
 */
export function publish(
  world: World,
  channel: string,
  type: string,
  payload: object | string | ((listener: Member) => object | undefined),
) {
  for (const stream of [...world.liveStreams]) {
    const session = world.sessions.find(({id}) => id === stream.sessionId);
    const listener = memberById(world, session?.memberId);
    if (!listener) stream.close();
    else if (stream.channels.includes(channel)) {
      const content = typeof payload === 'function' ? payload(listener) : payload;
      if (content) stream.send(type, {type, channel, at: isoNow(world), payload: content});
    }
  }
}

/** The event stream that keeps the app's open screens up to date. */
export const liveUpdates: EndpointFamily = ({api}, world) => {
  api.post('/realtime/ticket', async context => {
    const {member, session} = context.var;
    const requested = asList((await bodyOf(context)).channels).map(asText);
    const channels = requested.filter(channel => {
      const [kind = '', id = ''] = channel.split(/:(.*)/s);
      return mayFollow[kind]?.(world, member, id) ?? false;
    });
    if (channels.length === 0) throw new Refusal(403, 'forbidden', 'None of these channels is yours.');
    const ticket = crypto.randomUUID();
    world.streamTickets.push({ticket, channels, sessionId: session.id, endsAt: nowIn(world) + MINUTE});
    return ok(context, {ticket, channels});
  });

  api.get('/realtime/stream', context => {
    const ticket = world.streamTickets.find(({ticket}) => ticket === context.req.query('ticket'));
    world.streamTickets = world.streamTickets.filter(other => other !== ticket);
    if (!ticket || ticket.endsAt < nowIn(world)) {
      throw new Refusal(403, 'ticket_refused', 'This ticket was used or has expired.');
    }
    const {response, send, close} = openEventStream(() => {
      world.liveStreams = world.liveStreams.filter(other => other !== stream);
    });
    const stream: LiveStream = {channels: ticket.channels, sessionId: ticket.sessionId, send, close};
    world.liveStreams.push(stream);
    return response;
  });
};
