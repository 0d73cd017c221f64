import { timestampMs } from '@/lib/values';
import type { UiLanguage } from '@/texts/languages';

/** The strip may be in another language than the app around it, so it contains its own texts. */
const STRIP_TEXTS = {
  'zh-CN': {
    title: '创作仓库',
    records: (count: number) => `${count} 条记录`,
    lastEdited: '最后编辑',
    justNow: '刚刚',
    ago: (count: number, unit: TimeUnit) =>
      `${count} ${{ month: '个月前', day: '天前', hour: '小时前', minute: '分钟前' }[unit]}`,
  },
  'zh-TW': {
    title: '創作倉庫',
    records: (count: number) => `${count} 條記錄`,
    lastEdited: '最後編輯',
    justNow: '剛剛',
    ago: (count: number, unit: TimeUnit) =>
      `${count} ${{ month: '個月前', day: '天前', hour: '小時前', minute: '分鐘前' }[unit]}`,
  },
  en: {
    title: 'Creative Vault',
    records: (count: number) => `${count} ${count === 1 ? 'record' : 'records'}`,
    lastEdited: 'Last edited',
    justNow: 'just now',
    ago: (count: number, unit: TimeUnit) => `${count} ${unit}${count === 1 ? '' : 's'} ago`,
  },
};

type TimeUnit = 'month' | 'day' | 'hour' | 'minute';

const DAYS_A_MONTH = 30;

export const stripTitle = (language: UiLanguage): string => STRIP_TEXTS[language].title;

export const recordCountText = (count: number, language: UiLanguage): string =>
  STRIP_TEXTS[language].records(count);

function relativeTime(elapsedMs: number, language: UiLanguage): string {
  const { ago, justNow } = STRIP_TEXTS[language];
  const minutes = Math.floor(elapsedMs / 60_000);
  const hours = Math.floor(minutes / 60);
  const days = Math.floor(hours / 24);
  if (days > DAYS_A_MONTH) return ago(Math.floor(days / DAYS_A_MONTH), 'month');
  if (days > 0) return ago(days, 'day');
  if (hours > 0) return ago(hours, 'hour');
  return minutes > 0 ? ago(minutes, 'minute') : justNow;
}

export const lastEditText = (elapsedMs: number, language: UiLanguage): string =>
  `${STRIP_TEXTS[language].lastEdited} ${relativeTime(elapsedMs, language)}`;

/** The number of records, and when the newest one was edited (epoch milliseconds; 0 for never). */
export interface RecordTally {
  count: number;
  lastEditAt: number;
}

const tally = (times: number[]): RecordTally => ({
  count: times.length,
  lastEditAt: times.reduce((newest, time) => Math.max(newest, time), 0),
});

interface DatedMemo {
  id: string;
  createdAt?: string;
  legacyDate?: string;
  date?: string;
}

/** The ids of old memos are their creation times. */
export const tallyMemos = (entries: readonly DatedMemo[]): RecordTally =>
  tally(
    entries.map(({ id, createdAt, legacyDate, date }) =>
      Math.max(Number(id) || 0, timestampMs(createdAt || legacyDate || date)),
    ),
  );

export const tallySongs = (items: readonly { created_at: string; updated_at?: string }[]): RecordTally =>
  tally(items.map((item) => timestampMs(item.updated_at || item.created_at)));
