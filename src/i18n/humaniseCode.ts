/** Returns a text with a capital first letter. */
export const capitalised = (text: string) => text.slice(0, 1).toUpperCase() + text.slice(1);

/** Makes words of a server's code that has no translation: RETURNING_OFFICER becomes "Returning officer". */
export const humaniseCode = (code: string) => capitalised(code.replaceAll('_', ' ').toLowerCase());
