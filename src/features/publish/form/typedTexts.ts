import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';

export interface WorkTexts {
  title: string;
  description: string;
}

/** What somebody has typed, by candidate: until it is published or given up, also through a reload. */
export const typedTexts = userStore<Record<string, Partial<WorkTexts> | undefined>>(
  () => ({}),
  userRecord({
    key: (userId) => `vesaro_publish_texts:${userId}`,
    parse: (json) => asRecord(json) as Record<string, Partial<WorkTexts>>,
  }),
);
