/** With a large first letter, as a line begins. */
export const capitalised = (text: string) => text.slice(0, 1).toUpperCase() + text.slice(1);

/** A server's word for which there is no text: RETURNING_OFFICER is "Returning officer". */
export const codeWords = (code: string) => capitalised(code.replaceAll('_', ' ').toLowerCase());
