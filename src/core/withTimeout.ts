/** Returns the result of some work or, if that fails or takes too long, `otherwise`. */
export function withTimeout<Answer, Other>(
  timeoutMs: number,
  work: Promise<Answer>,
  otherwise: Other,
): Promise<Answer | Other> {
  return new Promise(resolve => {
    const timer = setTimeout(() => resolve(otherwise), timeoutMs);
    work.then(resolve, () => resolve(otherwise)).finally(() => clearTimeout(timer));
  });
}
