import {html} from 'hono/html';
import {isoNow} from './core/clock';
import type {EndpointFamily} from './core/server';
import type {World} from './world';

/** An SMS or e-mail that the organisation's systems have sent. */
export interface Message {
  kind: 'SMS' | 'E-mail';
  to: string;
  text: string;
  /** The address that the link in the message opens. */
  link?: string;
  at: string;
}

export const sendSms = (world: World, to: string, text: string) =>
  world.messages.push({kind: 'SMS', to, text, at: isoNow(world)});

export const sendEmail = (world: World, to: string, text: string, link?: string) =>
  world.messages.push({kind: 'E-mail', to, text, link, at: isoNow(world)});

const SHOWN = 4;

/** Shows the SMS and e-mails that members would get. */
export const messages: EndpointFamily = ({page}, world) => {
  const listItem = ({kind, to, text, link, at}: Message) =>
    html`<li>
      <small>${at.slice(11, 16)} · ${kind} to ${to}</small><br>
      ${text} ${link && html`<a href="${link}" target="_blank">Open the link</a>`}
    </li>`;

  page.section('SMS and e-mails', () => {
    const newestFirst = world.messages.toReversed().map(listItem);
    if (newestFirst.length === 0) return html`<p>Codes and letters show here as they are sent.</p>`;
    const older = newestFirst.slice(SHOWN);
    return html`<ul>${newestFirst.slice(0, SHOWN)}</ul>
      ${older.length > 0 && html`<details><summary>Older ones</summary><ul>${older}</ul></details>`}`;
  });
};
