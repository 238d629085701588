import {raw} from 'hono/html';

export const pageStyle = raw(`
  :root { font: 16px/1.45 system-ui, sans-serif; color: #101820; background: #f4f5f2; }
  body { margin: 0 auto; padding: 16px; max-width: 1100px; }
  h1 { margin: 0; font-size: 1.8rem; }
  h2 { margin: 0 0 8px; font-size: 1.2rem; scroll-margin-top: 12px; }
  h3 { margin: 16px 0 4px; font-size: 1rem; }
  p { margin: 4px 0 10px; max-width: 62ch; }
  a { color: #006b56; }
  nav { display: flex; flex-wrap: wrap; gap: 4px 14px; }
  nav a { padding: 8px 0; }
  main { display: grid; gap: 16px; margin-top: 12px; }
  section { background: #fff; border: 1px solid #d9ddd6; border-radius: 14px; padding: 16px; min-width: 0; }
  ul { list-style: none; margin: 0; padding: 0; }
  li { border-top: 1px solid #e6e9e3; padding: 10px 0; overflow-wrap: anywhere; }
  li:first-child { border: 0; }
  .grid li:first-child { border-top: 1px solid #e6e9e3; }
  .grid { display: grid; gap: 0 24px; grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr)); }
  .row { display: flex; flex-wrap: wrap; gap: 6px 10px; align-items: center; }
  small { color: #56616a; }
  code { font: 600 0.95em ui-monospace, monospace; background: #eef1ec; border-radius: 5px; padding: 1px 5px; }
  form { display: inline-flex; flex-wrap: wrap; gap: 8px; align-items: end; margin: 0; }
  label { display: grid; grid-template-columns: minmax(0, 1fr); gap: 2px; font-size: 0.9rem; max-width: 100%; }
  input[type=number] { width: 5em; }
  input, select, textarea { font: inherit; padding: 8px; border: 1px solid #8b959c; border-radius: 8px; max-width: 100%; }
  button { font: inherit; font-weight: 600; min-height: 40px; padding: 0 14px; border: 0; border-radius: 20px;
    background: #101820; color: #fff; cursor: pointer; }
  .on { background: #fff1e8; border-radius: 10px; padding: 10px; }
`);

/** Redraws the sections that have changed, except where somebody is typing. */
export const pageScript = raw(`
  const places = [...document.querySelectorAll('[data-section]')];
  const shown = [];
  async function redraw() {
    const sections = await fetch('/practice/sections').then(answer => answer.json()).catch(() => []);
    sections.forEach((drawn, index) => {
      const place = places[index];
      const typing = place.contains(document.activeElement) && document.activeElement.matches('input, select, textarea');
      if (drawn === shown[index] || typing) return;
      const open = [...place.querySelectorAll('details')].map(part => part.open);
      if (shown[index] !== undefined) place.innerHTML = drawn;
      place.querySelectorAll('details').forEach((part, at) => { part.open = open[at] ?? part.open; });
      shown[index] = drawn;
    });
  }
  document.addEventListener('submit', async event => {
    event.preventDefault();
    const form = event.target;
    const body = new FormData(form, event.submitter);
    form.querySelectorAll('button').forEach(button => { button.disabled = true; });
    await fetch(form.action, {method: 'POST', body, redirect: 'manual'});
    form.querySelectorAll('button').forEach(button => { button.disabled = false; });
    document.activeElement?.blur();
    redraw();
  });
  setInterval(() => document.hidden || redraw(), 1500);
  redraw();
`);
