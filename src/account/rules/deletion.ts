/** Signing in again within this number of days cancels a deletion. */
export const KEEP_DAYS = 30;

/** Typed by the member before anything is deleted, the same in both languages. */
export const CONFIRM_WORD = 'DELETE';

export const isConfirmed = (typed: string) => typed.trim().toUpperCase() === CONFIRM_WORD;
