import type {Context} from 'hono';
import type {ContentfulStatusCode} from 'hono/utils/http-status';
import {type AnyRecord, isRecord} from '../../src/core/readers';

/** Throw this in an endpoint to refuse the request. The app gets it as an error response. */
export class Refusal extends Error {
  constructor(
    public readonly status: ContentfulStatusCode,
    /** The app decides by this code what to do next. */
    public readonly code: string,
    /** Written for the member to read. */
    message: string,
    public readonly more: {details?: unknown; headers?: Record<string, string>} = {},
  ) {
    super(message);
  }
}

/** Answers with data that the browser mustn't cache: the next member who signs in could see it. */
export const ok = (context: Context, data: unknown) =>
  context.json({success: true, data}, 200, {'Cache-Control': 'no-store'});

export function refused(context: Context, {status, code, message, more}: Refusal) {
  const error = {code, message, details: more.details};
  return context.json({success: false, error}, status, more.headers);
}

export const badRequest = (message: string) => new Refusal(400, 'bad_request', message);
export const notFound = (message = 'There is nothing at this address.') =>
  new Refusal(404, 'not_found', message);

/** Returns the request's JSON object. An empty body counts as an empty object. */
export async function bodyOf(context: Context): Promise<AnyRecord> {
  const text = await context.req.text();
  try {
    const body: unknown = JSON.parse(text || '{}');
    if (isRecord(body)) return body;
  } catch {
    // The body isn't JSON, and the request is refused below.
  }
  throw badRequest('The request is not a JSON object.');
}
