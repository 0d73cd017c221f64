import { settle } from '@testing/react';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { useDebouncedSave } from './useDebouncedSave';
import { useLatestLoad } from './useLatestLoad';
import { useLatestOnly } from './useLatestOnly';
import { usePoller } from './usePoller';

const NEVER_MS = 3_600_000;

function renderHook<Result>(useHook: (scope: string | null) => Result) {
  const root = createRoot(document.createElement('div'));
  onTestFinished(() => root.unmount());
  const results: Result[] = [];
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each test.
  function Probe({ scope }: { scope: string | null }) {
    results.push(useHook(scope));
    return null;
  }
  return {
    results,
    current: () => results.at(-1)!,
    show: (scope: string | null) =>
      settle(() =>
        root.render(
          <StrictMode>
            <Probe scope={scope} />
          </StrictMode>,
        ),
      ),
    hide: () => settle(() => root.render(null)),
  };
}

test('only the newest load counts, and no render shows the data of another scope', async () => {
  const loads: { resolve(data: string): void; reject(error: string): void; signal: AbortSignal }[] = [];
  const { show, current, results } = renderHook((scope) => ({
    scope,
    ...useLatestLoad(
      scope,
      (signal) => new Promise<string>((resolve, reject) => loads.push({ resolve, reject, signal })),
    ),
  }));
  await show('a');
  await settle(() => loads.at(-1)!.resolve('of a'));
  await settle(() => void current().reload());
  await settle(() => loads.at(-1)!.reject('down'));
  expect(current()).toMatchObject({ data: 'of a', error: 'down', loading: false });

  await settle(() => void current().reload());
  const [late, { setData }] = [loads.at(-1)!, current()];
  await show('b');
  await settle(() => {
    late.resolve('late');
    setData(() => 'edit of a');
  });
  expect(late.signal.aborted).toBe(true);
  expect(current()).toMatchObject({ error: null, loading: true });
  expect(results.filter(({ scope, data }) => scope === 'b' && data)).toEqual([]);
  await settle(() => loads.at(-1)!.resolve('of b'));
  expect(current()).toMatchObject({ data: 'of b', loading: false });
  await show(null);
  expect(current()).toMatchObject({ data: undefined, loading: false });
});

test('a reload keeps the content on the screen, and a failed one is repeated when the device is online again', async () => {
  let read = async () => 'first';
  const { show, current, results } = renderHook((scope) => useLatestLoad(scope, () => read()));
  await show('a');
  const loaded = results.length;
  read = () => Promise.reject('down');
  await settle(() => void current().reload());
  expect(current()).toMatchObject({ data: 'first', error: 'down' });

  read = async () => 'second';
  await settle(() => window.dispatchEvent(new Event('online')));
  expect(current()).toMatchObject({ data: 'second', error: null });
  read = async () => 'third';
  await settle(() => window.dispatchEvent(new Event('online')));
  expect(current().data).toBe('second');
  expect(results.slice(loaded).some(({ loading }) => loading)).toBe(false);
});

test('a waiting value is saved to its own scope when that ends', async () => {
  const saved: string[] = [];
  const { show, hide, current } = renderHook((scope) =>
    useDebouncedSave(scope, (text: string) => saved.push(`${scope}:${text}`), NEVER_MS),
  );
  await show('a');
  current().schedule('one');
  await show('b');
  current().schedule('two');
  await hide();
  expect(saved).toEqual(['a:one', 'b:two']);
});

test('request tokens and polls end with their scope', async () => {
  const polls = new Map<string | null, AbortSignal>();
  const { show, hide, current } = renderHook((scope) => {
    usePoller(scope, ({ signal }) => polls.set(scope, signal), { intervalMs: NEVER_MS, firstDelayMs: 0 });
    return useLatestOnly(scope);
  });
  await show('a');
  const ofFirst = current().begin();
  await show('b');
  const ofSecond = current().watch();
  const running = () => [...polls].filter(([, signal]) => !signal.aborted).map(([scope]) => scope);
  expect([ofFirst(), ofSecond(), running()]).toEqual([false, true, ['b']]);
  await hide();
  expect([ofSecond(), current().begin()(), running()]).toEqual([false, false, []]);
});
