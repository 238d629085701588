/** Longest texts, in characters: a subject, title or group name, and anything else. */
export const SUBJECT_MAX = 200;
export const BODY_MAX = 5000;
