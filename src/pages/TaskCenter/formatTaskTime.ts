export function formatTaskTime(stamp: string | null | undefined, language: string): string {
  const date = new Date(stamp ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleString(language, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
}
