import { isEnglish } from '@/texts/languages';

const ENGLISH_UNITS = [
  { size: 1_000_000, suffix: 'M' },
  { size: 1_000, suffix: 'K' },
];
const CHINESE_UNITS = [{ size: 10_000, suffix: '万' }];

/** Always rounds down, so that a counter never claims more than there is. */
export function formatStatCount(value: number | undefined, language: string): string {
  const count = Math.max(0, Math.floor(value || 0));
  const unit = (isEnglish(language) ? ENGLISH_UNITS : CHINESE_UNITS).find(({ size }) => count >= size);
  if (!unit) return String(count);
  const tenths = Math.floor((count * 10) / unit.size);
  return `${tenths >= 100 ? Math.floor(tenths / 10) : tenths / 10}${unit.suffix}`;
}
