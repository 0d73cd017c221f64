const running = new Map<string, Promise<unknown>>();

/** A request that is repeated while the first one is still rendering gets the same result. */
export function renderOnce<Result>(key: string, render: () => Promise<Result>): Promise<Result> {
  const earlier = running.get(key) as Promise<Result> | undefined;
  if (earlier) return earlier;
  const run = render().finally(() => running.delete(key));
  running.set(key, run);
  return run;
}
