import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { formatLocalDateTime } from '@/services/time/dateFormats';

export const memoEntryDateText = ({ createdAt, legacyDate, date }: DiaryEntry): string =>
  createdAt ? formatLocalDateTime(createdAt) : legacyDate || date || '';
