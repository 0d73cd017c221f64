import { withoutExtension } from '@/lib/media/fileNames';
import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { SIMPLE_MV_LAYOUTS, SIMPLE_MV_RATIOS } from '@/services/mv/model/lyricsVideo';
import { type MvSong, normalizeMvSong } from '@/services/mv/model/song/song';
import { isKeptItem, itemImageUrl, itemStatus, type VaultListItem } from '@/services/vault/vaultPages';

export interface BackgroundAsset {
  id: string;
  title: string;
  imageUrl: string;
}

export interface SimpleMvResult {
  url: string;
  title: string;
  audioFileName: string;
  backgroundFileName: string;
  vaultItemId: string;
}

/** Each source is a local file or a vault item, never both. */
export interface SimpleMvForm {
  title: string;
  localAudioFile: File | null;
  audioSong: MvSong | null;
  localBackgroundFile: File | null;
  backgroundAsset: BackgroundAsset | null;
  ratio: string;
  layout: string;
  /** The clip range has no controls; it is only kept in the draft. */
  clipMode: 'time' | 'lyrics';
  timeStart: string;
  timeEnd: string;
  lyricsStartRow: string;
  lyricsEndRow: string;
  result: SimpleMvResult | null;
}

function readTexts<Key extends string>(
  value: unknown,
  required: Key,
  ...others: Key[]
): Record<Key, string> | null {
  const record = asRecord(value);
  if (!asText(record[required])) return null;
  return Object.fromEntries([required, ...others].map((key) => [key, asText(record[key])])) as Record<
    Key,
    string
  >;
}

/** Missing or unknown values get their defaults. */
export function readForm(
  stored: JsonRecord,
  localAudioFile: File | null = null,
  localBackgroundFile: File | null = null,
): SimpleMvForm {
  return {
    title: asText(stored.title),
    localAudioFile,
    audioSong: localAudioFile ? null : normalizeMvSong(stored.audioSong),
    localBackgroundFile,
    backgroundAsset: localBackgroundFile
      ? null
      : readTexts(stored.backgroundAsset, 'imageUrl', 'id', 'title'),
    ratio: SIMPLE_MV_RATIOS.find((ratio) => ratio === stored.ratio) ?? SIMPLE_MV_RATIOS[0],
    layout: SIMPLE_MV_LAYOUTS.find((layout) => layout === stored.layout) ?? SIMPLE_MV_LAYOUTS[0],
    clipMode: stored.clipMode === 'lyrics' ? 'lyrics' : 'time',
    timeStart: asText(stored.timeStart) || '0',
    timeEnd: asText(stored.timeEnd) || '30',
    lyricsStartRow: asText(stored.lyricsStartRow) || '1',
    lyricsEndRow: asText(stored.lyricsEndRow) || '8',
    result: readTexts(stored.result, 'url', 'title', 'audioFileName', 'backgroundFileName', 'vaultItemId'),
  };
}

export const EMPTY_FORM = readForm({});

export const audioName = (form: SimpleMvForm): string =>
  form.localAudioFile?.name ?? form.audioSong?.title ?? '';

export const backgroundName = (form: SimpleMvForm): string =>
  form.localBackgroundFile?.name ?? form.backgroundAsset?.title ?? '';

const titleOf = (source: File | MvSong, fallback: string): string =>
  source instanceof File ? withoutExtension(source.name) || fallback : source.title;

/** A new source makes the result obsolete, and names the video until the user types a title. */
export function withAudio(form: SimpleMvForm, source: File | MvSong, fallbackTitle: string): SimpleMvForm {
  const isFile = source instanceof File;
  const former = form.localAudioFile ?? form.audioSong;
  const title = form.title.trim();
  const isTyped = title !== '' && title !== (former && titleOf(former, fallbackTitle).trim());
  return {
    ...form,
    localAudioFile: isFile ? source : null,
    audioSong: isFile ? null : source,
    title: isTyped ? form.title : titleOf(source, fallbackTitle),
    result: null,
  };
}

export function withBackground(form: SimpleMvForm, source: File | BackgroundAsset): SimpleMvForm {
  const isFile = source instanceof File;
  return {
    ...form,
    localBackgroundFile: isFile ? source : null,
    backgroundAsset: isFile ? null : source,
    result: null,
  };
}

/** Empty for an image that can't be used; an unsaved one serves until it expires. */
export function simpleMvImageUrl(item: VaultListItem): string {
  const hasExpired = Date.parse(asText(item.metadata.expires_at)) <= Date.now();
  const isUsable = isKeptItem(item) || (itemStatus(item) === 'pending' && !hasExpired);
  return isUsable ? itemImageUrl(item) : '';
}
