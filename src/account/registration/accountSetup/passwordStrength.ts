const MARKS = [/^.{8,}$/s, /[A-Z]/, /[a-z]/, /[\d!@#$%^&*]/];

/** Returns a strength from 0 to 4, but not whether the password is allowed: here a sign counts like a digit. */
export const passwordStrength = (password: string) => MARKS.filter(mark => mark.test(password)).length;
