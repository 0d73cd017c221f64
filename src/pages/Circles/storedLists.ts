import { localSwrEntry } from '@/lib/storage/localSwrEntry';
import { isRecord } from '@/lib/values';
import type { Circle } from '@/services/social/circles';
import type { CategorySummary, PostCategory } from '@/services/social/posts';

const isNamed = (item: unknown) =>
  isRecord(item) && typeof item.id === 'string' && typeof item.name === 'string';

/** The last answer, however old, to be shown until the next one arrives. */
function storedList<Item>(key: string) {
  const entry = localSwrEntry(key, (data) =>
    Array.isArray(data) && data.every(isNamed) ? (data as Item[]) : null,
  );
  return {
    read: (): Item[] | undefined => entry.read()?.data,
    write: (data: Item[]) => entry.write({ data, timestamp: Date.now() }),
  };
}

export const storedCircles = storedList<Circle>('swr:circles-list');
export const storedCircleCategories = storedList<CategorySummary>('swr:circle-categories');
export const storedTopics = storedList<PostCategory>('swr:community-categories');
