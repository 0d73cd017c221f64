import { clamp } from '@/lib/numbers';
import { asList, asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';
import type { EnvelopePoint } from '@/services/music/model/gain';
import { DEFAULT_ENVELOPE, MAX_ENVELOPE_GAIN } from './envelope';

export type WaveStyle = 'half' | 'sym';

interface EqBand {
  freq: number;
  gain_db: number;
  q: number;
}

/** The stored part of a track, which an undo restores. */
export interface TrackSettings {
  id: string;
  stem: string;
  title: string;
  sourceUrl: string;
  color: string;
  gainDb: number;
  pan: number;
  pitchSemitones: number;
  /** Only the server's mix applies it. */
  keyShiftSemitones: number;
  muted: boolean;
  solo: boolean;
  included: boolean;
  /** Shows the pitch and pan lines on the canvas. */
  visible: boolean;
  expanded: boolean;
  waveOffset: number;
  volumeEnvelope: EnvelopePoint[];
  eqBands: EqBand[];
}

export interface TrackAudio {
  buffer: AudioBuffer | null;
  peaks: Float32Array | null;
  loading: boolean;
  error: boolean;
}

export type StemTrack = TrackSettings & TrackAudio;

export const MAX_GAIN_DB = 12;
export const MAX_PITCH_SEMITONES = 4;
const MAX_KEY_SHIFT_SEMITONES = 6;
const WAVE_OFFSET_SPREAD = 0.52;
const WAVE_OFFSET_RANGE = { half: [-0.58, 0.92], sym: [-0.58, 0.58] } as const;

const PALETTE = ['#cfd3dc', '#e08a8a', '#5bb3d6', '#b79bd6', '#7fce9a', '#aeb6c6', '#8a9be0', '#cf7fce'];

export const PARAMETER_COLORS = {
  volume: '#7fce9a',
  pitch: '#b79bd6',
  pan: '#5bb3d6',
  eq_low: '#e08a8a',
  eq_mid: '#56c2b5',
  eq_high: '#8a9be0',
};

const DEFAULT_EQ_BANDS: EqBand[] = [
  { freq: 120, gain_db: 0, q: 0.7 },
  { freq: 1000, gain_db: 0, q: 1 },
  { freq: 8000, gain_db: 0, q: 0.7 },
];

/** A track that sounds like its stem. */
export const NEUTRAL_SOUND = {
  gainDb: 0,
  pan: 0,
  pitchSemitones: 0,
  keyShiftSemitones: 0,
  muted: false,
  solo: false,
  volumeEnvelope: DEFAULT_ENVELOPE,
  eqBands: DEFAULT_EQ_BANDS,
};

/** Whether the user has changed its sound, or excluded it from the mix. */
export const isEdited = (track: TrackSettings): boolean =>
  !track.included ||
  Object.entries(NEUTRAL_SOUND).some(
    ([key, neutral]) => JSON.stringify(track[key as keyof typeof NEUTRAL_SOUND]) !== JSON.stringify(neutral),
  );

export const NO_AUDIO: TrackAudio = { buffer: null, peaks: null, loading: false, error: false };

export const settingsOf = ({ buffer, peaks, loading, error, ...settings }: StemTrack): TrackSettings =>
  settings;

export const audioOf = ({ buffer, peaks, loading, error }: TrackAudio): TrackAudio => ({
  buffer,
  peaks,
  loading,
  error,
});

export function clampWaveOffset(offset: number, style: WaveStyle): number {
  const [min, max] = WAVE_OFFSET_RANGE[style];
  return clamp(offset, min, max);
}

const defaultWaveOffset = (index: number, count: number): number =>
  count <= 1 ? 0 : (index / (count - 1) - 0.5) * WAVE_OFFSET_SPREAD;

const numberIn = (value: unknown, min: number, max: number, fallback = 0): number =>
  clamp(finiteNumber(value) ?? fallback, min, max);

function restoreEnvelope(stored: unknown): EnvelopePoint[] {
  const points = asList(stored)
    .map(asRecord)
    .map(({ t, v }) => ({ t: numberIn(t, 0, 1), v: numberIn(v, 0, MAX_ENVELOPE_GAIN, 1) }));
  return points.length > 0 ? points.sort((a, b) => a.t - b.t) : DEFAULT_ENVELOPE;
}

function restoreEqBands(stored: unknown): EqBand[] {
  const bands = asList(stored).map(asRecord);
  if (bands.length < DEFAULT_EQ_BANDS.length) return DEFAULT_EQ_BANDS;
  return DEFAULT_EQ_BANDS.map(({ freq, q }, index) => ({
    freq: numberIn(bands[index]?.freq, 20, 20_000, freq),
    gain_db: numberIn(bands[index]?.gain_db, -MAX_GAIN_DB, MAX_GAIN_DB),
    q: numberIn(bands[index]?.q, 0.1, 10, q),
  }));
}

/** A track whose audio isn't loaded yet. Fields that `stored` lacks are those of a new track. */
export function restoreStemTrack(stored: JsonRecord, index: number, count: number): StemTrack {
  const stem = asText(stored.stem) || `stem-${index + 1}`;
  return {
    id: asText(stored.id) || `restore-${Date.now()}-${index}`,
    stem,
    title: asText(stored.title) || stem,
    sourceUrl: asText(stored.sourceUrl),
    color: asText(stored.color) || PALETTE[index % PALETTE.length]!,
    gainDb: numberIn(stored.gainDb, -MAX_GAIN_DB, MAX_GAIN_DB),
    pan: numberIn(stored.pan, -1, 1),
    pitchSemitones: numberIn(stored.pitchSemitones, -MAX_PITCH_SEMITONES, MAX_PITCH_SEMITONES),
    keyShiftSemitones: numberIn(stored.keyShiftSemitones, -MAX_KEY_SHIFT_SEMITONES, MAX_KEY_SHIFT_SEMITONES),
    muted: stored.muted === true,
    solo: stored.solo === true,
    included: stored.included !== false,
    visible: stored.visible === true,
    expanded: stored.expanded === true,
    waveOffset: clampWaveOffset(finiteNumber(stored.waveOffset) ?? defaultWaveOffset(index, count), 'half'),
    volumeEnvelope: restoreEnvelope(stored.volumeEnvelope),
    eqBands: restoreEqBands(stored.eqBands),
    ...NO_AUDIO,
    loading: true,
  };
}

export const restoreStemTracks = (stored: unknown): StemTrack[] =>
  asList(stored)
    .map((entry, index, all) => restoreStemTrack(asRecord(entry), index, all.length))
    .filter(({ sourceUrl }) => sourceUrl);

/** Solo has no effect on a track that isn't included. */
export const isAudible = (track: TrackSettings, tracks: TrackSettings[]): boolean =>
  track.included && !track.muted && (track.solo || !tracks.some(({ included, solo }) => included && solo));

/** The duration of the longest included track, in seconds; 0 if none has audio. */
export const timelineDuration = (tracks: StemTrack[]): number =>
  Math.max(0, ...tracks.map(({ included, buffer }) => (included && buffer ? buffer.duration : 0)));

/** The share of the timeline that a track fills; 1 for a track without audio. */
export function timelineShare(track: StemTrack, tracks: StemTrack[]): number {
  const total = timelineDuration(tracks);
  return track.buffer && total > 0 ? track.buffer.duration / total : 1;
}

export function formatPan(pan: number): string {
  if (pan === 0) return 'C';
  return `${pan < 0 ? 'L' : 'R'}${Math.round(Math.abs(pan) * 100)}`;
}
