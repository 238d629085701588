/**
 * Returns the earlier record if the server's answer says the same. Most answers do, and with the same object no page
 * renders again for them. Only for what can be written as JSON.
 */
export const keepIfSame = <Value>(earlier: Value | null | undefined, answered: Value): Value =>
  earlier && JSON.stringify(earlier) === JSON.stringify(answered) ? earlier : answered;
