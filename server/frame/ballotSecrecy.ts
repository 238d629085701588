/**
 * Whether a request carries a ballot. Of these nothing is kept that was made from the marks, beside a member's id or
 * anywhere: not their text, nor a digest, a signature or the length of it, by which whoever tries every candidate
 * finds them out.
 */
export const carriesBallot = (path: string) => /^\/api\/(voting|station\/vote)\/[^/]+\/cast(\/|$)/.test(path);
