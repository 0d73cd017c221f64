import { isRefusal } from '@/services/api/failures';

/** Sends one after another. One that fails doesn't hold up the others; at the end it is thrown. */
export async function sendEach<Item>(
  items: Iterable<Item>,
  send: (item: Item) => Promise<unknown>,
): Promise<void> {
  const failures: unknown[] = [];
  for (const item of items) await send(item).catch((error) => failures.push(error));
  // One that is worth repeating counts more than a refusal.
  if (failures.length > 0) throw failures.find((error) => !isRefusal(error)) ?? failures[0];
}
