import type { JsonRecord } from '@/lib/values';

/** In the order of the tabs. */
export const PUBLISH_TYPES = ['music', 'playlist', 'image', 'mv'] as const;
export type PublishType = (typeof PUBLISH_TYPES)[number];

export type DisabledReason =
  | 'not_saved'
  | 'published'
  | 'music_stem_group'
  | 'music_audio_lab'
  | 'music_source_missing'
  | 'music_audio_missing'
  | 'music_cover_missing'
  | 'playlist_liked'
  | 'playlist_empty'
  | 'playlist_song_not_approved'
  | 'image_missing'
  | 'mv_type_unsupported'
  | 'mv_video_missing';

/** An item of the vault, with the reason if it can't be published. Missing texts are empty. */
export interface PublishCandidate {
  id: string;
  type: PublishType;
  title: string;
  description: string;
  coverUrl: string;
  mediaUrl: string;
  promptText: string;
  createdAt: string;
  selectable: boolean;
  disabledReasonKey: `disabled.${DisabledReason}` | '';
  disabledReasonValues?: { title: string };
  meta: JsonRecord;
}

export type CandidateRef = Pick<PublishCandidate, 'type' | 'id'>;

/** Ids are unique only within a type. */
export const candidateKey = (candidate?: CandidateRef | null): string =>
  candidate ? `${candidate.type}:${candidate.id}` : '';

export const asPublished = (candidate: PublishCandidate): PublishCandidate => ({
  ...candidate,
  selectable: false,
  disabledReasonKey: 'disabled.published',
});

/** Candidates without a date come last, sorted by descending id. */
export function sortNewestFirst(candidates: readonly PublishCandidate[]): PublishCandidate[] {
  return [...candidates].sort((a, b) => {
    const [timeA, timeB] = [Date.parse(a.createdAt), Date.parse(b.createdAt)];
    if (Number.isNaN(timeA)) return Number.isNaN(timeB) ? b.id.localeCompare(a.id) : 1;
    return Number.isNaN(timeB) ? -1 : timeB - timeA;
  });
}

export function mergeCandidates(
  current: readonly PublishCandidate[],
  incoming: readonly PublishCandidate[],
): PublishCandidate[] {
  const merged = [...new Map([...current, ...incoming].map((item) => [candidateKey(item), item])).values()];
  return PUBLISH_TYPES.flatMap((type) => sortNewestFirst(merged.filter((item) => item.type === type)));
}

/** Says how many there are at least while more can be loaded; nothing if none of those loaded so far counts. */
export const knownCount = ({ length }: readonly PublishCandidate[], hasMore: boolean): string => {
  if (!hasMore) return String(length);
  return length > 0 ? `${length}+` : '';
};
