import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { MINI_BROWSER } from '../scripts/webkit';

/**
 * Drives the engine of iPhones, as Debian packages it: `old` answers as Safari 16.0, `new` as today's Safari. Neither
 * has touch events, an on-screen keyboard, a microphone or a sound card, and `old` has no WebGL.
 */
const engines = {
  old: {
    command: ['WPEWebDriver'],
    options: { 'wpe:browserOptions': { binary: 'cog', args: ['--automation', '--platform=headless'] } },
  },
  new: {
    command: ['xvfb-run', '-a', '-s', '-screen 0 390x844x24', 'dbus-run-session', '--', 'WebKitWebDriver'],
    options: {
      'webkitgtk:browserOptions': { binary: MINI_BROWSER, args: ['--automation', '--full-screen'] },
    },
  },
};

export type Engine = keyof typeof engines;

/** The engine has died or hangs, as it does now and then on a busy machine. That says nothing about the app. */
export class EngineLost extends Error {}

/** What the driver reports of a page that is alive. */
const PAGE_ERRORS = new Set([
  'element click intercepted',
  'element not interactable',
  'javascript error',
  'no such element',
  'stale element reference',
]);

const ELEMENT_KEY = 'element-6066-11e4-a52e-4f735466cecf';
const START_LIMIT_MS = 30_000;
const CALL_LIMIT_MS = 30_000;
const WAIT_MS = 60_000;
const POLL_MS = 100;

const isError = (value: unknown): value is { error: string; message: string } =>
  typeof value === 'object' && value !== null && 'error' in value;

const freePort = () =>
  new Promise<number>((resolve) => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address() as { port: number };
      server.close(() => resolve(port));
    });
  });

export type WebKitPage = Awaited<ReturnType<typeof openWebKit>>;

export async function openWebKit(engine: Engine) {
  const { command, options } = engines[engine];
  const port = await freePort();
  const [program = '', ...args] = [...command, `--port=${port}`];
  const driver = spawn(program, args, {
    // Without a known locale, the engine has no valid language.
    env: { ...process.env, LC_ALL: 'zh_CN.UTF-8', WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1' },
    stdio: 'ignore',
    detached: true,
  });

  async function call<Value>(method: string, path: string, body?: object): Promise<Value> {
    const answer = fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(CALL_LIMIT_MS),
    }).then((reply) => reply.json() as Promise<{ value: Value | { error: string; message: string } }>);
    const { value } = await answer.catch((cause) => {
      throw new EngineLost(`${method} ${path}`, { cause });
    });
    if (!isError(value)) return value;
    const ErrorType = PAGE_ERRORS.has(value.error) ? Error : EngineLost;
    throw new ErrorType(`${value.error}: ${value.message}`);
  }

  /** Repeats the attempt until it gives something. */
  async function until<Result>(what: string, attempt: () => Promise<Result | false | null>): Promise<Result> {
    let reason: unknown;
    for (const end = Date.now() + WAIT_MS; Date.now() < end; await sleep(POLL_MS)) {
      try {
        const found = await attempt();
        if (found) return found;
      } catch (error) {
        if (error instanceof EngineLost) throw error;
        reason = error;
      }
    }
    throw new Error(`Waited in vain: ${what}`, { cause: reason });
  }

  const stop = () => {
    if (driver.pid) process.kill(-driver.pid);
  };

  async function startSession(): Promise<string> {
    for (const end = Date.now() + START_LIMIT_MS; ; await sleep(POLL_MS)) {
      try {
        await call('GET', '/status');
        break;
      } catch (error) {
        if (Date.now() > end) throw error;
      }
    }
    const capabilities = { alwaysMatch: options };
    const { sessionId } = await call<{ sessionId: string }>('POST', '/session', { capabilities });
    return `/session/${sessionId}`;
  }

  const session = await startSession().catch((error) => {
    stop();
    throw error;
  });

  if (engine === 'new') {
    await call('POST', `${session}/window/rect`, { x: 0, y: 0, width: 390, height: 844 });
  }

  /** Runs the body of a function in the page, with `arguments`. */
  const run = <Value>(script: string, ...args: unknown[]) =>
    call<Value>('POST', `${session}/execute/sync`, { script, args });

  /** The usable control with the shortest name that contains the text, clear of bars at the screen's edges. */
  const findControl = (text: string) =>
    run<{ control: Record<string, string>; place: string } | null>(
      `const name = (one) => one.getAttribute('aria-label') ?? one.textContent.trim();
       const [control] = [...document.querySelectorAll('button, a, label, [role=tab], [role=radio]')]
         .filter((one) => name(one).includes(arguments[0]))
         .filter((one) => one.getClientRects().length > 0 && !one.matches(':disabled, [inert] *'))
         .sort((one, other) => name(one).length - name(other).length);
       control?.scrollIntoView({ block: 'center', behavior: 'instant' });
       return control ? { control, place: JSON.stringify(control.getBoundingClientRect()) } : null;`,
      text,
    );

  /** A real click. The driver would miss a control that still moves. */
  async function tap(text: string): Promise<void> {
    let lastPlace = '';
    await until(`a control "${text}"`, async () => {
      const found = await findControl(text);
      const rests = found?.place === lastPlace;
      lastPlace = found?.place ?? '';
      if (!found || !rests) return false;
      await call('POST', `${session}/element/${found.control[ELEMENT_KEY]}/click`, {});
      return true;
    });
  }

  return {
    run,
    go: (url: string) => call('POST', `${session}/url`, { url }),
    /** Until the expression is truthy in the page. */
    waitFor: <Value>(expression: string) => until(expression, () => run<Value>(`return (${expression})`)),
    /** Waits for a text on the page. */
    sees: (text: string) =>
      until(text, () => run(`return document.body.innerText.includes(arguments[0])`, text)),
    tap,
    /** Types into the field that has the focus. */
    async type(text: string): Promise<void> {
      const field = await call<Record<string, string>>('GET', `${session}/element/active`);
      await call('POST', `${session}/element/${field[ELEMENT_KEY]}/value`, { text });
    },
    /** Fills the field with this label as a script does, because the driver mistypes some characters. */
    fill: (label: string, value: string) =>
      until(`a field "${label}"`, () =>
        run(
          `const field = [...document.querySelectorAll('input, textarea')].find((one) =>
             [one.ariaLabel, one.placeholder, ...[...(one.labels ?? [])].map((label) => label.textContent.trim())]
               .includes(arguments[0]));
           if (!field) return false;
           field.focus();
           Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value').set.call(field, arguments[1]);
           field.dispatchEvent(new Event('input', { bubbles: true }));
           return true;`,
          label,
          value,
        ),
      ),
    async close(): Promise<void> {
      await call('DELETE', session).catch(() => {});
      stop();
    },
  };
}
