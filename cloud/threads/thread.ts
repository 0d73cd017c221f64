import { parentPort } from 'node:worker_threads';
import { type Answer, movedWith, type Order } from './messages';
import { work } from './work';

async function answerTo({ name, input }: Order): Promise<Answer> {
  try {
    return { result: await (work[name as keyof typeof work] as (...input: unknown[]) => unknown)(...input) };
  } catch (error) {
    return { error };
  }
}

parentPort!.on('message', async (order: Order) => {
  const answer = await answerTo(order);
  parentPort!.postMessage(answer, movedWith(answer));
});
