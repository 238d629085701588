/** The answer of some work or, when it fails or takes longer, something else in its place. */
export function within<Answer, Other>(
  timeoutMs: number,
  work: Promise<Answer>,
  otherwise: Other,
): Promise<Answer | Other> {
  return new Promise(resolve => {
    const timer = setTimeout(() => resolve(otherwise), timeoutMs);
    work.then(resolve, () => resolve(otherwise)).finally(() => clearTimeout(timer));
  });
}
