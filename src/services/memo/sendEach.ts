import { isRefusal } from '@/services/api/failures';

/** Sends the items one after another. A failure doesn't hold up the others; it is thrown at the end. */
export async function sendEach<Item>(
  items: Iterable<Item>,
  send: (item: Item) => Promise<unknown>,
): Promise<void> {
  const failures: unknown[] = [];
  for (const item of items) await send(item).catch((error) => failures.push(error));
  // Of several failures, one that can be repeated is thrown rather than a refusal.
  if (failures.length > 0) throw failures.find((error) => !isRefusal(error)) ?? failures[0];
}
