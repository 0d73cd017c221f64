import { isRefusal } from '@/services/api/failures';

/** Sends the items one after another. A failure doesn't stop the others; it is thrown at the end. */
export async function sendEach<Item>(
  items: Iterable<Item>,
  send: (item: Item) => Promise<unknown>,
): Promise<void> {
  const failures: unknown[] = [];
  for (const item of items) await send(item).catch((error) => failures.push(error));
  // Prefers an error after which a repeat may succeed, so that the caller tries again.
  if (failures.length > 0) throw failures.find((error) => !isRefusal(error)) ?? failures[0];
}
