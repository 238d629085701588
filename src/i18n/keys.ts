declare global {
  /** Every text table adds its own keys here, where it stands. */
  interface AllTexts {}
}

export type TextKey = keyof AllTexts;

/** The base of a plural family, which stands in the tables as base.one and base.other. */
export type PluralKey = TextKey extends infer Key
  ? Key extends `${infer Base}.other`
    ? Base
    : never
  : never;
