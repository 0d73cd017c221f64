import { formatLocalTime } from '@/lib/calendar/formatLocalTime';

export function formatTaskTime(stamp: string | null | undefined, language: string): string {
  return formatLocalTime(stamp, language, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
}
