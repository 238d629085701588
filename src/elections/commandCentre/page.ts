import {ApiError} from '../../core/api/ApiError';
import {fetchWhole, TimedOut} from '../../core/api/fetchWhole';
import {asRecord} from '../../core/readers';

const TIMEOUT_MS = 60_000;

/** Where the admin site has an election's command centre. */
export function pageAddress(site: string, electionId: string, token: string | null) {
  const page = `${site}/embed/command-center/${electionId}`;
  return token ? `${page}?token=${encodeURIComponent(token)}` : page;
}

/** What the page wants of the app: to be closed, or a new token. Anything else it sends is ignored. */
export function wishOf(message: unknown): 'close' | 'token' | null {
  const {action} = asRecord(message);
  return action === 'close' || action === 'token' ? action : null;
}

/** Asks for the page ahead of the frame, which would show a failure like any other page. */
export async function checkPage(address: string): Promise<void> {
  const request = {cache: 'no-store'} as const;
  try {
    const {status} = await fetchWhole(address, request, TIMEOUT_MS);
    if (status >= 400) throw new ApiError('', status);
  } catch (error) {
    if (error instanceof ApiError || error instanceof TimedOut) throw error;
    // A site that doesn't let the app read its answers can still be there. This tells no more than that.
    const signal = AbortSignal.timeout(TIMEOUT_MS);
    await (await fetch(address, {...request, signal, mode: 'no-cors'})).arrayBuffer();
  }
}
