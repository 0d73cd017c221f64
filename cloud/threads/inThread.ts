import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { type Answer, buffersIn, type Order } from './messages';
import type { Work } from './work';

/** One long piece of work leaves room for a short one, and processors for everything else. */
const MAX_THREADS = 2;

/** A thread doesn't take over the loader that lets the server read TypeScript. */
const LOAD_SCRIPT = `import('tsx/esm/api').then(({ register }) => {
  register();
  return import(require('node:worker_threads').workerData);
})`;

const idle: Worker[] = [];
const waiting: ((thread: Worker) => void)[] = [];
let count = 0;

function startThread(): Worker {
  count += 1;
  const script = new URL('./thread.ts', import.meta.url).href;
  const thread = new Worker(LOAD_SCRIPT, { eval: true, execArgv: [], workerData: script });
  thread.unref();
  return thread;
}

function takeThread(): Worker | Promise<Worker> {
  const free = idle.pop();
  if (free) return free;
  return count < MAX_THREADS ? startThread() : new Promise((resolve) => waiting.push(resolve));
}

function giveBack(thread: Worker): void {
  const next = waiting.shift();
  if (next) next(thread);
  else idle.push(thread);
}

/**
 * Does heavy work beside the server's thread, which everybody waits for. The bytes and samples in `input` move there,
 * so the caller can't use them any more.
 */
export async function inThread<Name extends keyof Work>(
  name: Name,
  ...input: Parameters<Work[Name]>
): Promise<ReturnType<Work[Name]>> {
  const thread = await takeThread();
  const order: Order = { name, input };
  thread.postMessage(order, buffersIn(input));
  let answer: Answer;
  try {
    [answer] = (await once(thread, 'message')) as [Answer];
  } catch (error) {
    // It has ended, so that the next order gets a new one.
    count -= 1;
    const next = waiting.shift();
    if (next) next(startThread());
    throw error;
  }
  giveBack(thread);
  if ('error' in answer) throw answer.error;
  return answer.result as ReturnType<Work[Name]>;
}
