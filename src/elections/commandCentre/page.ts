import {ApiError} from '../../core/api/ApiError';
import {fetchWhole, TimedOut} from '../../core/api/fetchWhole';
import {asRecord} from '../../core/readers';

const TIMEOUT_MS = 60_000;

/** Returns the address of an election's command centre on the admin site. */
export function pageAddress(site: string, electionId: string, token: string | null) {
  const page = `${site}/embed/command-center/${electionId}`;
  return token ? `${page}?token=${encodeURIComponent(token)}` : page;
}

/** Returns what the page asks the app for: to close it, or a new token. Other messages are ignored. */
export function readPageRequest(message: unknown): 'close' | 'token' | null {
  const {action} = asRecord(message);
  return action === 'close' || action === 'token' ? action : null;
}

/** Requests the page before the frame does: in the frame, the app couldn't tell an error page from the real one. */
export async function checkPage(address: string): Promise<void> {
  const request = {cache: 'no-store'} as const;
  try {
    const {status} = await fetchWhole(address, request, TIMEOUT_MS);
    if (status >= 400) throw new ApiError('', status);
  } catch (error) {
    if (error instanceof ApiError || error instanceof TimedOut) throw error;
    // Without CORS headers the response can't be read. This request at least shows that the site can be reached.
    const signal = AbortSignal.timeout(TIMEOUT_MS);
    await (await fetch(address, {...request, signal, mode: 'no-cors'})).arrayBuffer();
  }
}
