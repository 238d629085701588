/** Calls to a worker's tasks. Both sides use this file. */
type Tasks = Record<string, (...given: never[]) => Promise<unknown>>;
type Reply = {call: number} & ({answer: unknown} | {problem: string});

/** Longer than most members take to fetch their card. A cheap phone needs some five seconds to start the engines anew. */
const MAX_IDLE_MS = 60_000;

/**
 * Returns a function that calls a worker's tasks. The worker starts with the first call, and anew if it failed to load
 * or has been ended. It's ended when it has had nothing to do for a while, and when the app goes to the background:
 * phones with little memory close the largest pages, and the engines make a page two or three times as large.
 */
export function createWorkerClient<Known extends Tasks>(start: () => Worker) {
  let worker: Worker | undefined;
  let calls = 0;
  let unanswered = 0;
  let idleTimer: ReturnType<typeof setTimeout>;
  const endIfIdle = () => {
    if (unanswered) return;
    worker?.terminate();
    worker = undefined;
  };
  const endInBackground = () => document.hidden && endIfIdle();
  document.addEventListener('visibilitychange', endInBackground);

  return <Name extends keyof Known & string>(task: Name, ...given: Parameters<Known[Name]>) =>
    new Promise<Awaited<ReturnType<Known[Name]>>>((resolve, reject) => {
      worker ??= start();
      const calledWorker = worker;
      // No message channel: iPhones may end Safari's network process, which breaks all channels. The answer would be lost.
      const call = ++calls;
      const listening = new AbortController();
      const finish = () => {
        listening.abort();
        unanswered -= 1;
        clearTimeout(idleTimer);
        idleTimer = setTimeout(endIfIdle, MAX_IDLE_MS);
        endInBackground();
      };
      const takeReply = ({data: reply}: MessageEvent<Reply>) => {
        if (reply.call !== call) return;
        finish();
        if ('answer' in reply) resolve(reply.answer as Awaited<ReturnType<Known[Name]>>);
        else reject(new Error(reply.problem));
      };
      const fail = ({message}: ErrorEvent) => {
        finish();
        if (worker === calledWorker) worker = undefined;
        reject(new Error(message || 'The worker did not load.'));
      };
      calledWorker.addEventListener('message', takeReply, {signal: listening.signal});
      calledWorker.addEventListener('error', fail, {signal: listening.signal});
      calledWorker.postMessage({call, task, given});
      unanswered += 1;
    });
}

/** Answers these calls inside the worker. */
export function answerCalls(tasks: Tasks): void {
  self.onmessage = async ({
    data: {call, task, given},
  }: MessageEvent<{call: number; task: string; given: never[]}>) => {
    const reply: Reply = await tasks[task]!(...given).then(
      answer => ({call, answer}),
      (error: unknown) => ({call, problem: String(error)}),
    );
    self.postMessage(reply);
  };
}

/**
 * Returns a function that loads something large once. If that fails, as without a connection, the next call tries
 * again.
 */
export function loadedOnce<Loaded>(load: () => Promise<Loaded>): () => Promise<Loaded> {
  let loading: Promise<Loaded> | undefined;
  return () => {
    loading ??= load().catch(error => {
      loading = undefined;
      throw error;
    });
    return loading;
  };
}
