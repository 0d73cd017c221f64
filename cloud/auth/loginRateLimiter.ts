const MAX_ATTEMPTS = 10;
const WINDOW_MS = 10 * 60_000;

/** Limits the wrong passwords or codes for each e-mail address or phone number. */
export function createLoginRateLimiter({ maxAttempts = MAX_ATTEMPTS, windowMs = WINDOW_MS } = {}) {
  const attempts = new Map<string, number[]>();

  return {
    /** Counts an attempt before its password is checked, so that parallel guesses can't pass the limit. */
    tryAttempt(identifier: string, now: number): boolean {
      const recent = (attempts.get(identifier) ?? []).filter((time) => now - time < windowMs);
      if (recent.length >= maxAttempts) return false;
      attempts.set(identifier, [...recent, now]);
      return true;
    },
    reset: (identifier: string) => attempts.delete(identifier),
  };
}
