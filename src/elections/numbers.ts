/** Grouped by thousands; what isn't a number is a dash, never a zero. */
export const fmtNum = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) ? value.toLocaleString() : '—';
