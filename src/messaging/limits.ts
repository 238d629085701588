/** In characters: of a subject, a title or a group's name, and of anything written. */
export const SUBJECT_MAX = 200;
export const BODY_MAX = 5000;
