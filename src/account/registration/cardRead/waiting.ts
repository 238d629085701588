export const delay = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));

/** What an operation gives, or the fallback when it fails or takes too long. It isn't stopped by that. */
export async function withTimeout<Value, Fallback>(
  operation: Promise<Value>,
  ms: number,
  fallback: Fallback,
): Promise<Value | Fallback> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<Fallback>(resolve => {
    timer = setTimeout(() => resolve(fallback), ms);
  });
  try {
    return await Promise.race([operation, tooLate]);
  } catch {
    return fallback;
  } finally {
    clearTimeout(timer);
  }
}
