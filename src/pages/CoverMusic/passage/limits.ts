import type { PassageForm, ToolSource } from '@/features/generation/passageForm';
import { cutText } from '@/lib/cutText';
import { type CoverTextKey, coverText } from '../labels';

const LATEST_END_SECONDS = 420;
const MAX_TITLE_LENGTH = 160;

export const toMilliseconds = (seconds: number): number => Math.round(seconds * 1000);

/** Why the passage can't be sent; empty if it can. Compares whole milliseconds: 4.1 − 1.1 is less than 3 in binary. */
export function passageProblem(
  { source, range: { start, end } }: PassageForm,
  minSeconds: number,
  tooShort: CoverTextKey,
): string {
  if (!source) return coverText('tool_error_need_source');
  if (toMilliseconds(end - start) < toMilliseconds(minSeconds)) return coverText(tooShort);
  return end > LATEST_END_SECONDS ? coverText('tool_error_range_limit') : '';
}

export const resultTitle = ({ title }: ToolSource, suffix: CoverTextKey): string =>
  cutText(`${title}-${coverText(suffix)}`, MAX_TITLE_LENGTH);
