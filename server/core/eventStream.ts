import {SECOND} from './clock';

/** An open response (server-sent events) to which events are written as they happen. */
export interface EventStream {
  response: Response;
  send: (event: string, data: unknown) => void;
  close: () => void;
}

const KEEP_ALIVE_MS = 25 * SECOND;

export function openEventStream(onClosed: () => void): EventStream {
  const encoder = new TextEncoder();
  let controller: ReadableStreamDefaultController<Uint8Array>;
  const write = (text: string) => controller.enqueue(encoder.encode(text));
  const timer = setInterval(() => write(': still here\n\n'), KEEP_ALIVE_MS);
  const end = () => {
    clearInterval(timer);
    onClosed();
  };
  const body = new ReadableStream<Uint8Array>({
    start: started => {
      controller = started;
      write(': welcome\n\n');
    },
    cancel: end,
  });
  return {
    response: new Response(body, {
      headers: {'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store'},
    }),
    send: (event, data) => write(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`),
    close: () => {
      end();
      controller.close();
    },
  };
}
