import type { SignInAttempt } from '../contract';

const MAX_ATTEMPTS = 10;
const WINDOW_MS = 10 * 60_000;
/** For all callers together. */
const MAX_SHARED_ATTEMPTS = 50;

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

/**
 * Limits the wrong passwords or codes for each e-mail address or phone number. Each caller has a limit of his own, so
 * that a stranger's guesses don't lock the owner out.
 */
export function createGuessLimiter() {
  const ofCaller = createLoginRateLimiter();
  const ofAll = createLoginRateLimiter({ maxAttempts: MAX_SHARED_ATTEMPTS });

  return {
    tryAttempt: (name: string, { client, now }: SignInAttempt): boolean =>
      ofCaller.tryAttempt(`${client} ${name}`, now) && ofAll.tryAttempt(name, now),
    reset(name: string, { client }: SignInAttempt): void {
      ofCaller.reset(`${client} ${name}`);
      ofAll.reset(name);
    },
  };
}
