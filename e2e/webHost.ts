import {readFile} from 'node:fs/promises';
import {extname, join} from 'node:path';
import {serve} from '@hono/node-server';
import {afterAll} from 'vitest';

const TYPES: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
};

type Handler = (request: Request) => Response | Promise<Response>;

/** Starts a server on a port of its own until the tests of the file are over. Returns its address. */
export function startServer(fetch: Handler): Promise<string> {
  return new Promise(resolve => {
    const server = serve({fetch, port: 0, overrideGlobalObjects: false}, ({port}) =>
      resolve(`http://localhost:${port}`),
    );
    afterAll(() => void server.close());
  });
}

/**
 * Returns a file as a plain web host does, or null if there is none. Many hosts make a file's ETag from its date and
 * size. In some container images, all files have the same date, which leaves only the size. This host does the same.
 */
export async function fileFrom(folder: string, request: Request): Promise<Response | null> {
  const {pathname} = new URL(request.url);
  const name = pathname === '/' ? '/index.html' : pathname;
  const bytes = await readFile(join(folder, name)).catch(() => null);
  if (!bytes) return null;
  const headers = {
    'Content-Type': TYPES[extname(name)] ?? 'application/octet-stream',
    'Cache-Control': name.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
    ETag: `"${bytes.length}"`,
  };
  const isKnown = request.headers.get('If-None-Match') === headers.ETag;
  return isKnown ? new Response(null, {status: 304, headers}) : new Response(bytes, {headers});
}
