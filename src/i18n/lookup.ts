/** Finds the text for a key in the tables that the caller gives, and fills in its values. */

export type Lang = 'en' | 'sw';
export type TextTable = Readonly<Record<string, string>>;
export type TextValues = Readonly<Record<string, string | number | null | undefined>>;

const fill = (text: string, values: TextValues) =>
  text.replace(/\{(\w+)\}/g, (placeholder, name: string) => {
    const value = Object.hasOwn(values, name) ? values[name] : null;
    return value == null ? placeholder : String(value);
  });

const textOf = (lang: string, key: string, en: TextTable, sw: TextTable) =>
  (lang === 'sw' ? (sw[key] ?? en[key]) : en[key]) ?? key;

export function textFor(lang: string, key: string, en: TextTable, sw: TextTable, values?: TextValues) {
  const text = textOf(lang, key, en, sw);
  return values ? fill(text, values) : text;
}

export function pluralTextFor(
  lang: string,
  key: string,
  count: number,
  en: TextTable,
  sw: TextTable,
  values?: TextValues,
) {
  const single = `${key}.one`;
  const form = count === 1 && (single in en || single in sw) ? single : `${key}.other`;
  return fill(textOf(lang, form, en, sw), {count, ...values});
}
