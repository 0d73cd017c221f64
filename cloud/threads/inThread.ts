import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { type Answer, movedWith, type Order } from './messages';
import type { Work } from './work';

/** A worker thread doesn't inherit the loader for TypeScript. */
const LOAD_SCRIPT = `import('tsx/esm/api').then(({ register }) => {
  register();
  return import(require('node:worker_threads').workerData);
})`;

function startThread(): Worker {
  const script = new URL('./thread.ts', import.meta.url).href;
  const thread = new Worker(LOAD_SCRIPT, { eval: true, execArgv: [], workerData: script });
  thread.unref();
  return thread;
}

async function send(thread: Worker, order: Order) {
  thread.postMessage(order, movedWith(order.input));
  return once(thread, 'message');
}

/**
 * Runs heavy work in another thread, so that it doesn't block requests. Bytes, samples and streams in `input`
 * are transferred, so the caller can't use them afterwards.
 */
type InThread = <Name extends keyof Work>(
  name: Name,
  ...input: Parameters<Work[Name]>
) => Promise<Awaited<ReturnType<Work[Name]>>>;

function createThreads(maxThreads: number): InThread {
  const idle: Worker[] = [];
  const waiting: ((thread: Worker) => void)[] = [];
  let count = 0;

  function takeThread(): Worker | Promise<Worker> {
    const free = idle.pop();
    if (free) return free;
    if (count === maxThreads) return new Promise((resolve) => waiting.push(resolve));
    count += 1;
    return startThread();
  }

  function giveBack(thread: Worker): void {
    const next = waiting.shift();
    if (next) next(thread);
    else idle.push(thread);
  }

  return async <Name extends keyof Work>(name: Name, ...input: Parameters<Work[Name]>) => {
    const thread = await takeThread();
    const [answer] = await send(thread, { name, input }).catch((error) => {
      void thread.terminate();
      giveBack(startThread());
      throw error;
    });
    giveBack(thread);
    if ('error' in (answer as Answer)) throw answer.error;
    return answer.result;
  };
}

/** For results that users wait to see or hear. */
export const inThread = createThreads(2);

/** For work that may take minutes, so that it doesn't delay other users' images. */
export const inLongThread = createThreads(2);
