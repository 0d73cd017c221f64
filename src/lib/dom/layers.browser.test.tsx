import { createRoot } from 'react-dom/client';
import { BrowserRouter, type NavigateFunction, useLocation, useNavigate } from 'react-router';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { openLayer, routerWindow } from './layers';

const start = location.pathname + location.search;
let navigate: NavigateFunction;
/** What the router has shown, oldest first. */
let visited: string[] = [];

function Probe() {
  const { pathname } = useLocation();
  navigate = useNavigate();
  if (visited.at(-1) !== pathname) visited.push(pathname);
  return null;
}

async function shows(path: string): Promise<void> {
  await expect.poll(() => visited.at(-1)).toBe(path);
}

async function visit(path: string): Promise<void> {
  navigate(path);
  await shows(path);
}

const nextPop = () => new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }));

/** Navigates in the history, and waits until the browser has done so. */
async function go(delta: -1 | 1): Promise<void> {
  const arrived = nextPop();
  history.go(delta);
  await arrived;
}

const isCovered = () => history.state?.layerSentinel === true;

/** A layer that closes itself, like a dialog. */
function open(name: string, closed: string[] = []): () => void {
  const close = openLayer({
    onClose() {
      closed.push(name);
      close();
    },
  });
  return close;
}

beforeEach(async () => {
  const root = createRoot(document.createElement('main'));
  root.render(
    <BrowserRouter window={routerWindow} useTransitions={false}>
      <Probe />
    </BrowserRouter>,
  );
  onTestFinished(() => {
    root.unmount();
    history.replaceState(null, '', start);
  });
  await expect.poll(() => navigate).toBeDefined();
  await visit('/before');
  await visit('/page');
  visited = ['/page'];
});

test('back closes the layers one by one, except for busy ones, and then leaves the page', async () => {
  const closed: string[] = [];
  open('vault', closed);
  open('sheet', closed);
  const finish = openLayer({});
  const entries = history.length;
  await go(-1);
  await expect.poll(isCovered).toBe(true);
  expect(closed).toEqual([]);
  finish();
  await go(-1);
  await expect.poll(isCovered).toBe(true);
  expect(closed).toEqual(['sheet']);
  await go(-1);
  expect(closed).toEqual(['sheet', 'vault']);
  expect(history.length).toBe(entries);

  await go(1);
  await expect.poll(isCovered).toBe(false);
  await go(-1);
  await shows('/before');
  expect(visited).toEqual(['/page', '/before']);
});

test.each<[string, () => unknown, string[]]>([
  ['opens a page', () => navigate('/next'), ['/next', '/page', '/before']],
  ['replaces its page', () => navigate('/next', { replace: true }), ['/next', '/before']],
  ['goes back', () => navigate(-1), ['/before']],
])('a dialog that %s as it closes leaves no entry behind', async (_, leave, [next, ...earlier]) => {
  for (const isLate of [false, true]) {
    open('dialog')();
    // A tick later the sentinel is being left, which must not undo the navigation.
    if (isLate) await new Promise((resolve) => setTimeout(resolve));
    const sentinelLeft = isLate && nextPop();
    leave();
    await sentinelLeft;
    await shows(next!);
    await expect.poll(isCovered).toBe(false);
    for (const path of earlier) {
      await go(-1);
      await shows(path);
    }
    expect(visited).toEqual(['/page', next, ...earlier]);
    await visit('/page');
    visited = ['/page'];
  }
});
