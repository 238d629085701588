type QueryValue = string | number | boolean | null | undefined;

/** "?a=1&b=2" of the values that are there, in their order, or nothing. */
export function query(values: Record<string, QueryValue> = {}) {
  const present = Object.entries(values).filter(([, value]) => value != null);
  const text = new URLSearchParams(present.map(([name, value]) => [name, String(value)])).toString();
  return text && `?${text}`;
}

/** The support paths leave out empty texts too, and write a blank as %20. */
export function supportQuery(values: Record<string, QueryValue> = {}) {
  const present = Object.entries(values).filter(([, value]) => value != null && value !== '');
  const text = present
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
  return text && `?${text}`;
}
