import { formatDeviceTime } from '@/lib/calendar/formatDeviceTime';

export function formatTaskTime(stamp: string | null | undefined, language: string): string {
  return formatDeviceTime(stamp, language, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
}
