/** Passwords are sent trimmed, so the trimmed texts are measured and compared. */
const SHORTEST_PASSWORD = 6;
/** At registration and recovery; the login password dialog takes longer ones. */
const LONGEST_NEW_PASSWORD = 20;

const lengthOf = (password: string): number => password.trim().length;

export const isLongEnough = (password: string): boolean => lengthOf(password) >= SHORTEST_PASSWORD;

export const fitsNewPassword = (password: string): boolean =>
  isLongEnough(password) && lengthOf(password) <= LONGEST_NEW_PASSWORD;

/** The attributes of an input for a new password. */
export const newPasswordField = (longest = LONGEST_NEW_PASSWORD) =>
  ({ type: 'password', autoComplete: 'new-password', maxLength: longest }) as const;

export const samePassword = (one: string, other: string): boolean => one.trim() === other.trim();
