/*
 * Turns a song candidate into a track that the music player accepts. The style fields are spread
 * in first, so the fields named after them win, and moods and grooves are split into lists. The
 * length comes from loosely typed metadata and ends up in milliseconds.
 */
import { finiteNumber, type JsonRecord } from '@/lib/values';
import type { Track } from '@/player/model/track';
import { resolveAiContentKind } from '@/services/media/model/aiProvenance';
import type { PublishCandidate } from '../model/candidate';
import { collapseText } from '../model/text';
import { candidateImageUrl, songStyle } from './display';

function durationMs(meta: JsonRecord): number {
  // An exact length of 0 is passed over too, so that the second key gets its turn.
  const exactMs = finiteNumber(meta.duration_ms || meta.audio_duration_ms) ?? 0;
  if (exactMs > 0) return exactMs;
  const duration = collapseText(meta.duration);
  // A clock text is folded from the left: "1:02:03" gives 1, 62 and then 3723 seconds, so 3723000
  // ms. Other text is read as plain seconds.
  const seconds = /^(\d+:)?\d{1,2}:\d{2}$/.test(duration)
    ? duration.split(':').reduce((sum, part) => sum * 60 + Number(part), 0)
    : (finiteNumber(duration) ?? 0);
  return Math.max(0, seconds) * 1000;
}

/**
 * Empty entries are dropped, so "a, ,b" gives two tags.
 */
const tagList = (value: unknown): string[] =>
  (Array.isArray(value) ? value : collapseText(value).split(/[/,，、]/))
    .map((tag) => collapseText(tag))
    .filter(Boolean);

/** Null for anything but a song with audio. */
export function toPublishTrack(candidate: PublishCandidate, coverUrl = ''): Track | null {
  const { id, type, title, description, mediaUrl, meta } = candidate;
  if (type !== 'music' || !mediaUrl) return null;
  const style = songStyle(meta);
  return {
    ...style,
    id,
    title,
    audioUrl: mediaUrl,
    status: 'saved',
    durationMs: durationMs(meta),
    moods: tagList(style.moods),
    grooves: tagList(style.grooves),
    lyrics: [meta.lyrics, meta.lrc, meta.original_lyrics].find((text) => typeof text === 'string') ?? '',
    description: description || undefined,
    coverImage: coverUrl || candidateImageUrl(candidate),
    aiKind: resolveAiContentKind(meta, 'generated'),
  };
}
