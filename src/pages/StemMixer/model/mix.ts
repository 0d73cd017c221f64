import { asList, asRecord, asText, finiteNumber, isRecord, type JsonRecord, trimmedText } from '@/lib/values';
import type { MasteringPreset } from '@/services/music/model/mastering';
import { isAudible, type TrackSettings } from './track';

const FLAT_BAND_DB = 0.01;

/** One version of a rendered mix: the mix itself, or a master of it. */
export interface MixResultVariant {
  item_id: string;
  title: string;
  audio_url: string;
  duration_ms?: number;
  kind: string;
  preset_key: string;
  preset_name: string;
  metadata: JsonRecord;
}

export const mixTrackFields = (tracks: TrackSettings[]) =>
  tracks
    .filter(({ included }) => included)
    .map((track) => ({
      source_url: track.sourceUrl,
      stem: track.stem,
      gain_db: track.gainDb,
      pan: track.pan,
      pitch_semitones: track.pitchSemitones,
      key_shift_semitones: track.keyShiftSemitones,
      muted: !isAudible(track, tracks),
      volume_envelope: track.volumeEnvelope,
      eq_bands: track.eqBands.filter(({ gain_db }) => Math.abs(gain_db) > FLAT_BAND_DB),
    }));

export const isMixVersion = ({ kind, preset_key, metadata }: MixResultVariant): boolean =>
  [kind, preset_key, asRecord(metadata.mastering).role].includes('original');

const mixVersionsFirst = (variants: MixResultVariant[]): MixResultVariant[] => [
  ...variants.filter(isMixVersion),
  ...variants.filter((variant) => !isMixVersion(variant)),
];

function normalizeVariant(entry: JsonRecord): MixResultVariant {
  const metadata = asRecord(entry.metadata);
  const mastering = asRecord(metadata.mastering);
  return {
    item_id: asText(entry.item_id),
    title: asText(entry.title),
    audio_url: asText(entry.audio_url),
    duration_ms: finiteNumber(entry.duration_ms) ?? undefined,
    kind: asText(entry.kind) || asText(mastering.role),
    preset_key: asText(entry.preset_key) || asText(mastering.preset_key),
    preset_name: asText(entry.preset_name) || asText(mastering.preset_name),
    metadata,
  };
}

/** A reply without a list of versions contains only the mix. */
export function normalizeResultVariants(reply: JsonRecord): MixResultVariant[] {
  const variants = asList(reply.variants)
    .map((entry) => normalizeVariant(asRecord(entry)))
    .filter(({ audio_url }) => audio_url);
  if (variants.length > 0) return mixVersionsFirst(variants);

  const { item_id, title } = reply;
  const audio_url = asText(reply.url) || asText(reply.audio_url);
  const original = { kind: 'original', preset_key: 'original', preset_name: '混音版' };
  return audio_url ? [normalizeVariant({ item_id, title, audio_url, ...original })] : [];
}

export function mergeResultVariants(variants: MixResultVariant[]): MixResultVariant[] {
  const keys = variants.map(({ preset_key, item_id, audio_url }) => preset_key || item_id || audio_url);
  return mixVersionsFirst(variants.filter((_, index) => keys.indexOf(keys[index]!) === index));
}

export const missingPresets = (
  selected: MasteringPreset[],
  variants: MixResultVariant[],
): MasteringPreset[] =>
  selected.filter((preset) => !variants.some(({ preset_key }) => preset_key === preset));

/** The server's message for a refusal. */
export function replyErrorText(reply: JsonRecord, fallback: string): string {
  const reason = reply.detail ?? reply.message ?? reply.error;
  if (isRecord(reason)) return trimmedText(reason.message) ?? trimmedText(reason.code) ?? fallback;
  return trimmedText(reason) ? asText(reason) : fallback;
}
