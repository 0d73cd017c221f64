import { parentPort } from 'node:worker_threads';
import { type Answer, buffersIn, type Order } from './messages';
import { work } from './work';

function answerTo({ name, input }: Order): Answer {
  try {
    return { result: (work[name as keyof typeof work] as (...input: unknown[]) => unknown)(...input) };
  } catch (error) {
    return { error };
  }
}

parentPort!.on('message', (order: Order) => {
  const answer = answerTo(order);
  parentPort!.postMessage(answer, buffersIn(answer));
});
