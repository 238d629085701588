/** For a subject, a title or the name of a group. */
export const MAX_SUBJECT_LENGTH = 200;
/** For the text of a message or ticket. */
export const MAX_BODY_LENGTH = 5000;
