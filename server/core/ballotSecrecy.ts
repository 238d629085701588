/**
 * True for a request that carries a ballot. Nothing made from its marks may be kept: no text, digest, signature or
 * length. Whoever compared these with every possible vote would find out how the member voted.
 */
export const carriesBallot = (path: string) => /^\/api\/(voting|station\/vote)\/[^/]+\/cast(\/|$)/.test(path);
