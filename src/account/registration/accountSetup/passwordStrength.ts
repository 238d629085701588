const CRITERIA = [/^.{8,}$/s, /[A-Z]/, /[a-z]/, /[\d!@#$%^&*]/];

/** Returns a strength from 0 to 4. It isn't the rule for new passwords: here, "!" counts as much as a digit. */
export const passwordStrength = (password: string) =>
  CRITERIA.filter(criterion => criterion.test(password)).length;
