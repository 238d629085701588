declare global {
  /** Every table of texts adds its own keys to this interface, in its own file. */
  interface AllTexts {}
}

export type TextKey = keyof AllTexts;

/** The key of a text with a singular and a plural: "steps" stands for "steps.one" and "steps.other". */
export type PluralKey = TextKey extends infer Key
  ? Key extends `${infer Base}.other`
    ? Base
    : never
  : never;
