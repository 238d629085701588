import {html} from 'hono/html';
import {button} from './page';
import type {EndpointFamily} from './server';
import {TROUBLES, type Trouble} from './trouble';

const MAX_LISTED = 30;

const describeTrouble = ({kind, path, left, seconds}: Trouble) => {
  const what = new Map(TROUBLES).get(kind)?.replace('{seconds}', String(seconds));
  const where = path ? `for ${path}…` : 'for every request';
  return `${what} · ${where} · ${left === Infinity ? 'until you switch it off' : `${left} more`}`;
};

/** Switches for trouble with the connection, and the latest requests. */
export const troubleSection: EndpointFamily = ({page}, world) => {
  page.action('trouble', ({kind, path, times, seconds}) => {
    world.troubles.push({
      kind: kind as Trouble['kind'],
      path: path?.trim() ?? '',
      left: Number(times) || Infinity,
      seconds: Number(seconds) || 5,
    });
  });
  page.action('no-trouble', ({at}) => {
    world.troubles.splice(Number(at), 1);
  });

  page.section(
    'Trouble',
    () => html`
      <ul>
        ${world.troubles.map(
          (trouble, at) =>
            html`<li class="on row">${describeTrouble(trouble)} ${button('Switch off', 'no-trouble', {at})}</li>`,
        )}
      </ul>
      <form method="post" action="/practice/do/trouble">
        <label>What happens
          <select name="kind">
            ${TROUBLES.map(
              ([kind, label]) => html`<option value="${kind}">${label.replace('{seconds}', 'some')}</option>`,
            )}
          </select>
        </label>
        <label>To paths that begin with <input name="path" placeholder="/api/auth, or all" size="18"></label>
        <label>Requests <input name="times" type="number" min="1" placeholder="all"></label>
        <label>Seconds <input name="seconds" type="number" min="1" value="5"></label>
        <button>Switch on</button>
      </form>`,
  );

  page.section(
    'Requests',
    () => html`
      <details>
        <summary>The last ${MAX_LISTED}, newest first</summary>
        <ul>
          ${world.requests
            .slice(-MAX_LISTED)
            .reverse()
            .map(
              ({at, method, path, query, status}) =>
                html`<li><small>${at.slice(11, 19)}</small> ${method} ${path}${query} <code>${status ?? '…'}</code></li>`,
            )}
        </ul>
      </details>`,
  );
};
