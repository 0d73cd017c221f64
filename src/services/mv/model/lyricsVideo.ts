import { asList, asRecord, trimmedText } from '@/lib/values';

export const SIMPLE_MV_RATIOS = ['9:16', '16:9', '3:4', '4:3'] as const;
export const SIMPLE_MV_LAYOUTS = [
  'layout_1',
  'layout_2',
  'layout_3',
  'layout_4',
  'layout_5',
  'layout_6',
  'layout_7',
] as const;
export const SIMPLE_MV_BACKGROUND_MAX_BYTES = 10 * 1024 * 1024;
export const SIMPLE_MV_TITLE_MAX_LENGTH = 80;
export const SIMPLE_MV_ACTION_KEY = 'mv.simple.generate';

/** The video of a reply or a vault item: its own, else the first among its choices. */
export function lyricsVideoUrl(value: unknown): string {
  const holders = [value, ...asList(asRecord(value).choices)].map(asRecord);
  return holders.map(({ url, video_url }) => trimmedText(url) ?? trimmedText(video_url)).find(Boolean) ?? '';
}
