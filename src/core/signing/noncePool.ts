/** The server accepts a nonce for a little longer than this. */
const NONCE_LIFETIME_MS = 240_000;

let pool: {keyId: string; nonce: string; at: number}[] = [];

/** Keeps a one-time nonce that the server gave for a key. */
export function rememberNonce(keyId: string, nonce: string | null | undefined) {
  if (nonce) pool.push({keyId, nonce, at: Date.now()});
}

/** Returns the oldest valid nonce of a key, and removes it from the pool at once, so that no other request uses it too. */
export function takeNonce(keyId: string): string | null {
  const validSince = Date.now() - NONCE_LIFETIME_MS;
  const found = pool.find(entry => entry.keyId === keyId && entry.at > validSince);
  const isStale = (entry: (typeof pool)[number]) => entry.keyId === keyId && entry.at <= validSince;
  pool = pool.filter(entry => entry !== found && !isStale(entry));
  return found?.nonce ?? null;
}

/** Deletes the nonces of one key, or all. */
export function forgetNonces(keyId?: string) {
  pool = keyId ? pool.filter(entry => entry.keyId !== keyId) : [];
}
