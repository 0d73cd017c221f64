const MOST = 10;
const COUNT_FOR_MS = 10 * 60_000;

/** When wrong passwords came, by the name they were tried for: guessing has to end somewhere. */
export function createLoginRateLimiter() {
  const times = new Map<string, number[]>();
  const recent = (name: string, now: number) =>
    (times.get(name) ?? []).filter((missedAt) => now - missedAt < COUNT_FOR_MS);

  return {
    areTooMany: (name: string, now: number) => recent(name, now).length >= MOST,
    add: (name: string, now: number) => times.set(name, [...recent(name, now), now]),
    forget: (name: string) => times.delete(name),
  };
}
