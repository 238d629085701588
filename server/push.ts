import {html} from 'hono/html';
import {openEventStream} from './core/eventStream';
import type {EndpointFamily} from './core/server';
import type {World} from './world';

/** A push message as the phone gets it. */
export interface PushMessage {
  fcmMessageId: string;
  notification: {title: string; body: string};
  /** What a tap on the message opens: `screen`, and the id of what it shows. */
  data: Record<string, string>;
}

/** One phone's connection to the push service. While it's closed, messages wait. */
export interface PushConnection {
  waiting: PushMessage[];
  send?: (event: string, message: PushMessage) => void;
}

const connectionOf = (world: World, token: string) => {
  world.pushConnections[token] ??= {waiting: []};
  return world.pushConnections[token];
};

/** The phones that get a member's push messages. A lost phone that she has signed out isn't among them. */
const phonesOf = ({devices, sessions}: World, memberId: string) =>
  devices.filter(
    device =>
      device.pushToken && device.memberId === memberId && sessions.some(({id}) => id === device.sessionId),
  );

/** Sends a push message to every phone of a member that accepts push messages. */
export function sendPush(
  world: World,
  memberId: string,
  notification: PushMessage['notification'],
  data: PushMessage['data'],
) {
  const tokens = phonesOf(world, memberId).map(({pushToken}) => pushToken!);
  const message = {fcmMessageId: crypto.randomUUID(), notification, data};
  for (const token of new Set(tokens)) {
    const connection = connectionOf(world, token);
    if (connection.send) connection.send('message', message);
    else connection.waiting.push(message);
  }
}

const SCREENS = [
  'chat',
  'event',
  'event.pass',
  'volunteer',
  'volunteer.lead',
  'mon.assignment',
  'mon.incident',
];

/** Stands in for the phone's push service, and sends push messages from the practice page. */
export const push: EndpointFamily = ({page}, world) => {
  page.routes.get('/push/:token', context => {
    const connection = connectionOf(world, context.req.param('token'));
    const stream = openEventStream(() => {
      if (connection.send === stream.send) connection.send = undefined;
    });
    connection.send = stream.send;
    for (const message of connection.waiting.splice(0)) stream.send('message', message);
    return stream.response;
  });

  page.action('push', ({memberId = '', title = '', body = '', screen = '', target = '', id = ''}) =>
    sendPush(world, memberId, {title, body}, {screen, kind: screen, ...(id && {[target]: id})}),
  );

  page.section('Push messages', () => {
    const reachable = world.members.filter(({profile}) => phonesOf(world, profile.id).length > 0);
    if (reachable.length === 0) {
      return html`<p>Nobody can get one yet: a member signs in first and allows alerts.</p>`;
    }
    return html`<form method="post" action="/practice/do/push">
      <label>To
        <select name="memberId">
          ${reachable.map(({profile}) => html`<option value="${profile.id}">${profile.fullName}</option>`)}
        </select>
      </label>
      <label>Title <input name="title" value="Mbuyu Alliance" required></label>
      <label>Text <input name="body" value="You have a new message." required></label>
      <label>Opens <select name="screen">${SCREENS.map(screen => html`<option>${screen}</option>`)}</select></label>
      <label>Id of the
        <select name="target">
          <option value="conversationId">conversation</option>
          <option value="eventId">event</option>
          <option value="incidentId">incident</option>
        </select>
      </label>
      <label>Id <input name="id"></label>
      <button>Send</button>
    </form>`;
  });
};
