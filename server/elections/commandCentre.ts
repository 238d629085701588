import {cors} from 'hono/cors';
import {html, raw} from 'hono/html';
import {notFound, ok, Refusal} from '../core/answers';
import {nowIn} from '../core/clock';
import type {EndpointFamily} from '../core/server';

/**
 * The page of the admin site on which officers watch an election. The app shows it in an iframe. When its token has
 * expired, the page asks the app for a new one; it can also ask to be closed.
 */
export const commandCentre: EndpointFamily = ({admin}, world) => {
  const electionWith = (id: string | undefined) => {
    const election = world.elections.find(known => known.id === id);
    if (!election) throw notFound('There is no such election.');
    return election;
  };

  // The app fetches the page before it shows the iframe, since an iframe doesn't tell whether its page has loaded.
  admin.use(cors());

  admin.get('/command-center/:id', context => {
    const {id, title} = electionWith(context.req.param('id'));
    context.header('Cache-Control', 'no-store');
    return context.html(html`<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${title}</title>
    <style>${raw(style)}</style>
  </head>
  <body data-election="${id}">
    <h1>${title}</h1>
    <p role="status">Asking for the figures…</p>
    <main></main>
    <button>Close</button>
    <script>${raw(script)}</script>
  </body>
</html>`);
  });

  admin.get('/command-center/:id/figures', context => {
    const {eligible, ballots, positions, candidates} = electionWith(context.req.param('id'));
    const token = context.req.header('Authorization')?.replace(/^Bearer /, '');
    const isValid = world.sessions.some(
      ({accessToken, accessEndsAt}) => accessToken === token && accessEndsAt > nowIn(world),
    );
    if (!isValid) throw new Refusal(401, 'unauthorized', 'Please sign in.');
    const races = positions.map(({id, title}) => ({
      title,
      candidates: candidates.filter(({positionId}) => positionId === id).length,
    }));
    return ok(context, {eligible, ballots, races});
  });
};

const style = `
  body {margin: 0; padding: 16px; background: #101820; color: #fff; font: 16px/1.4 system-ui, sans-serif}
  h1 {font-size: 22px} dt {color: #C9D1DA} dd {margin: 0 0 12px; font-size: 28px; font-weight: 800; color: #5FE3C0}
  button {font: inherit; padding: 12px 20px; border-radius: 24px; border: 1px solid #C9D1DA; background: none; color: #fff}
`;

const script = `
  let token = new URLSearchParams(location.search).get('token');
  const status = document.querySelector('[role=status]');
  const sendToApp = action => parent.postMessage(JSON.stringify({action}), '*');
  async function show() {
    const answer = await fetch('/embed/command-center/' + document.body.dataset.election + '/figures', {
      headers: {Authorization: 'Bearer ' + token},
    });
    if (answer.status === 401) {
      status.textContent = 'Asking the app for a new token…';
      return sendToApp('token');
    }
    const {data} = await answer.json();
    status.textContent = 'Turnout ' + Math.round((data.ballots / data.eligible) * 100) + '%';
    document.querySelector('main').innerHTML = '<dl><dt>Ballots<dd>' + data.ballots + ' of ' + data.eligible +
      data.races.map(race => '<dt>' + race.title + '<dd>' + race.candidates + ' candidates').join('') + '</dl>';
  }
  addEventListener('message', ({data}) => {
    if (data?.action !== 'token') return;
    token = data.token;
    if (token) show();
    else status.textContent = 'No figures: the app has no token.';
  });
  document.querySelector('button').onclick = () => sendToApp('close');
  show();
`;
