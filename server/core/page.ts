import {type Context, Hono} from 'hono';
import {html} from 'hono/html';
import type {HtmlEscapedString} from 'hono/utils/html';
import {pageScript, pageStyle} from './pageAssets';

export type Html = HtmlEscapedString | Promise<HtmlEscapedString>;
type Form = Record<string, string>;

/** The practice page, where a person plays everybody but the member, such as the organisation or the phone company. */
export class Page {
  readonly routes = new Hono();
  private sections: {title: string; draw: () => Html}[] = [];

  constructor() {
    this.routes.get('/', context => context.html(document('Quillmere practice', this.content())));
    this.routes.get('/sections', async context => context.json(await Promise.all(this.drawSections())));
  }

  /** Adds a section. A form in it runs the action NAME by posting to "/practice/do/NAME". */
  section(title: string, draw: () => Html) {
    this.sections.push({title, draw});
  }

  /** Adds an action: what happens when a form of the page is sent. */
  action(name: string, run: (form: Form) => void | Promise<void>) {
    this.routes.post(`/do/${name}`, async context => {
      await run((await context.req.parseBody()) as Form);
      return context.redirect('/practice', 303);
    });
  }

  /** Adds a page of its own under "/practice", such as one that a link in an e-mail opens. */
  subpage(path: string, title: string, draw: (context: Context) => Html) {
    this.routes.get(path, async context => {
      const body = await draw(context);
      return context.html(document(title, html`<main><section><h1>${title}</h1>${body}</section></main>`));
    });
  }

  private drawSections = () => this.sections.map(async ({draw}) => String(await draw()));

  private async content() {
    const bodies = await Promise.all(this.sections.map(({draw}) => draw()));
    return html`<header>
        <h1>The other side</h1>
        <p>
          Here you are everybody but the member: the organisation, the phone company, the weather.
          Open <a href="/" target="quillmere">the app</a> beside this page. All people are invented.
        </p>
        <nav>${this.sections.map(({title}, index) => html`<a href="#s${index}">${title}</a>`)}</nav>
      </header>
      <main>
        ${this.sections.map(
          ({title}, index) => html`<section aria-labelledby="s${index}">
            <h2 id="s${index}">${title}</h2>
            <div data-section>${bodies[index]}</div>
          </section>`,
        )}
      </main>
      <script>${pageScript}</script>`;
  }
}

const document = (title: string, body: Html) => html`<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${title}</title>
    <link rel="icon" href="data:,">
    <style>${pageStyle}</style>
  </head>
  <body>${body}</body>
</html>`;

/** The hidden fields of a form. */
type Values = Record<string, string | number>;
const hidden = (values: Values) =>
  Object.entries(values).map(
    ([name, value]) => html`<input type="hidden" name="${name}" value="${String(value)}">`,
  );

export const button = (label: string, action: string, values: Values = {}) =>
  html`<form method="post" action="/practice/do/${action}">
    ${hidden(values)}
    <button>${label}</button>
  </form>`;

/** A list with a "Set" button. The action gets the chosen option as `choice`. */
export const choice = (
  label: string,
  action: string,
  options: Record<string, string>,
  chosen: string,
  values: Values = {},
) =>
  html`<form method="post" action="/practice/do/${action}">
    ${hidden(values)}
    <label>${label}
      <select name="choice">
        ${Object.entries(options).map(
          ([name, words]) =>
            html`<option value="${name}" ${name === chosen ? 'selected' : ''}>${words}</option>`,
        )}
      </select>
    </label>
    <button>Set</button>
  </form>`;
