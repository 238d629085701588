const MARKS = [/^.{8,}$/s, /[A-Z]/, /[a-z]/, /[\d!@#$%^&*]/];

/** From 0 to 4. What may be used is another question: a sign counts here, but doesn't stand in for a digit. */
export const passwordStrength = (password: string) => MARKS.filter(mark => mark.test(password)).length;
