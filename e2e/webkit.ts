import {spawn} from 'node:child_process';
import {once} from 'node:events';
import {createServer} from 'node:net';
import {setTimeout as wait} from 'node:timers/promises';
import type {Page} from 'playwright';
import {onTestFinished} from 'vitest';

const MAX_WAIT_MS = 60_000;
/** WebDriver's own limit doesn't always work: while one page replaces another, it may never answer a script. */
const MAX_SCRIPT_MS = 30_000;
/** WebDriver's key for the id of an element. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

/** Runs a program until the test has finished. If the tests are killed, the program and all its processes end too. */
function run(program: string, args: string[], env = {}) {
  const shell = spawn('sh', ['-c', '"$@" & cat; trap "" TERM; kill 0; wait', 'sh', program, ...args], {
    detached: true,
    stdio: ['pipe', 'pipe', 'ignore'],
    env: {...process.env, ...env},
  });
  const ended = once(shell, 'exit');
  onTestFinished(async () => {
    shell.stdin.end();
    await ended;
  });
  return shell.stdout;
}

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const {port} = server.address() as {port: number};
  server.close();
  return port;
}

/** Repeats an attempt until it works, since programs and pages take time to start. */
async function withRetries<Result>(attempt: () => Promise<Result>): Promise<Result> {
  const giveUpAt = Date.now() + MAX_WAIT_MS;
  for (;;) {
    try {
      return await attempt();
    } catch (error) {
      if (Date.now() > giveUpAt) throw error;
      await wait(100);
    }
  }
}

/**
 * Runs in the page. Returns the last element with this name that can be pressed: covered pages of the app are inert.
 */
function find(name: string) {
  const element = [...document.querySelectorAll<HTMLInputElement>('body > :not([aria-live]) *')].findLast(
    one =>
      [one.ariaLabel, one.labels?.[0]?.textContent, one.textContent].includes(name) &&
      one.checkVisibility({visibilityProperty: true}) &&
      !one.closest('[inert], [aria-disabled="true"]'),
  );
  return element && {element, place: JSON.stringify(element.getBoundingClientRect())};
}

/** Opens a small phone with WebKit, the engine of iPhones. Presses and keys there count as real input. */
export async function newWebKitPhone() {
  const [display] = await once(run('Xvfb', ['-displayfd', '1']), 'data');
  const port = await freePort();
  run('WebKitWebDriver', [`--port=${port}`], {DISPLAY: `:${String(display).trim()}`});

  let driver = `http://127.0.0.1:${port}`;
  async function ask(path: string, body?: object, signal?: AbortSignal) {
    const answer = await fetch(driver + path, {
      signal,
      ...(body && {method: 'POST', body: JSON.stringify(body)}),
    });
    const {value} = await answer.json();
    if (!answer.ok) throw new Error(value.message || value.error);
    return value;
  }
  await withRetries(() => ask('/status'));
  const options = {
    // Don't wait until pages have loaded: some never finish.
    pageLoadStrategy: 'none',
    'webkitgtk:browserOptions': {
      args: ['--automation', '--full-screen', '--enable-mock-capture-devices=true'],
    },
  };
  const {sessionId} = await ask('/session', {capabilities: {alwaysMatch: options}});
  driver += `/session/${sessionId}`;

  const evaluate: Page['evaluate'] = (code: unknown, given?: unknown) =>
    ask(
      '/execute/sync',
      {
        script: typeof code === 'string' ? `return ${code}` : `return (${code})(...arguments)`,
        args: [given ?? null],
      },
      AbortSignal.timeout(MAX_SCRIPT_MS),
    );
  // Without a window manager, WebDriver's own command for the window's size never ends.
  await evaluate('resizeTo(360, 740)');

  /** Waits until the element has stopped moving, and returns its WebDriver path. */
  async function see(name: string) {
    let before = '';
    return withRetries(async () => {
      const {element, place} = (await evaluate(find, name)) ?? {};
      if (!place) throw new Error(`No "${name}" on the page:\n${await evaluate('document.body.innerText')}`);
      if (place !== before) {
        before = place;
        throw new Error(`"${name}" moves.`);
      }

      return `/element/${(element as unknown as Record<string, string>)[ELEMENT]}`;
    });
  }
  return {
    evaluate,
    see,
    open: (address: string) => ask('/url', {url: address}),
    reload: () => ask('/refresh', {}),
    goBack: () => ask('/back', {}),
    press: (name: string) => withRetries(async () => ask(`${await see(name)}/click`, {})),
    write: async (label: string, text: string) => ask(`${await see(label)}/value`, {text}),
  };
}
