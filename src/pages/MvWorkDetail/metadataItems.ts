/*
 * Turns a work's record into labelled facts for display, in a fixed order. Each fact is first
 * reduced to a text, which is empty or missing for anything unusable, and the last step drops
 * those, so callers get no blank entries.
 */
import { isMvClipWork, metadataText, type WorkRecord } from '@/features/works/model/workFacts';
import { formatDeviceTime } from '@/lib/calendar/formatDeviceTime';
import { clockTime } from '@/lib/media/clockTime';
import { finiteNumber, type JsonRecord } from '@/lib/values';

type ItemKey = 'workType' | 'aspectRatio' | 'duration' | 'sourceAudio' | 'publishedAt';

export interface WorkMetadataItem {
  label: string;
  value: string;
}

const HOUR_SECONDS = 3600;

function formatWorkDuration(seconds: number): string {
  // Negated as a whole so that NaN is refused too.
  if (!(seconds > 0 && Number.isFinite(seconds))) return '';
  const whole = Math.max(1, Math.round(seconds));
  if (whole < HOUR_SECONDS) return clockTime(whole);
  // 3605 seconds give hour 1 and the rest 0:05, which is padded to 00:05 for 1:00:05.
  return `${Math.floor(whole / HOUR_SECONDS)}:${clockTime(whole % HOUR_SECONDS).padStart(5, '0')}`;
}

function durationSeconds(metadata: JsonRecord): number {
  // NaN stands for a missing number: it passes through the subtraction and division and fails the
  // test for more than 0, so the next source is tried.
  const number = (key: string) => finiteNumber(metadata[key]) ?? Number.NaN;
  const selectionMs = number('selection_end') - number('selection_start');
  return (
    [number('duration_seconds'), number('duration_ms') / 1000, selectionMs / 1000].find(
      (seconds) => seconds > 0,
    ) ?? 0
  );
}

function publishedDate(stamp: string, language: string): string {
  return formatDeviceTime(stamp, language, { year: 'numeric', month: 'short', day: 'numeric' });
}

/** The known facts about an MV work. */
export function buildMvWorkMetadataItems(
  work: WorkRecord & { created_at: string },
  t: (key: ItemKey | 'typeClip' | 'typeMv') => string,
  language: string,
): WorkMetadataItem[] {
  const ratio = metadataText(work, 'aspect_ratio', 'display_aspect_ratio') ?? '';
  const values: [ItemKey, string | undefined][] = [
    ['workType', t(isMvClipWork(work) ? 'typeClip' : 'typeMv')],
    ['aspectRatio', /^\d+(\.\d+)?:\d+(\.\d+)?$/.test(ratio) ? ratio : ''],
    ['duration', formatWorkDuration(durationSeconds(work.metadata ?? {}))],
    ['sourceAudio', metadataText(work, 'source_audio_title')],
    ['publishedAt', publishedDate(work.created_at, language)],
  ];
  return values.flatMap(([key, value]) => (value ? [{ label: t(key), value }] : []));
}
