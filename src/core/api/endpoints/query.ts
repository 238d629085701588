type QueryValue = string | number | boolean | null | undefined;

/** Returns "?a=1&b=2" without the values that are null or undefined, or "" if none is left. */
export function query(values: Record<string, QueryValue> = {}) {
  const present = Object.entries(values).filter(([, value]) => value != null);
  const text = new URLSearchParams(present.map(([name, value]) => [name, String(value)])).toString();
  return text && `?${text}`;
}

/** Like `query`, for the support endpoints: empty texts are left out too, and a space becomes %20, not +. */
export function supportQuery(values: Record<string, QueryValue> = {}) {
  const present = Object.entries(values).filter(([, value]) => value != null && value !== '');
  const text = present
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
  return text && `?${text}`;
}
