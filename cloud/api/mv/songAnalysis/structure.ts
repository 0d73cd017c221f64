/*
 * Derives sections, beats, onsets and an energy curve from a song's duration, its hash and a tempo
 * that may be known. The tempo comes first, because the length of a bar decides where sections may
 * be cut, and the sections' energy then shapes the curve and the onsets. One random stream seeded
 * by the hash runs through these steps in order, so adding, removing or moving a draw changes the
 * values drawn after it.
 */
import { seededRandom } from '../../../media/random';
import type { SongAudio } from '../../../records/songAudio';

const BEATS_PER_BAR = 4;
/** Each section becomes one clip. Rounded to bars, it stays within the 5 to 15 s of a clip. */
const TARGET_SECTION_MS = 9000;
/**
 * A song of 240,000 ms would round to 27 sections. It gets 24 of about 10 s instead.
 */
const MAX_SECTIONS = 24;
const ENERGY_POINTS = 120;
const FADE_MS = 1500;
/**
 * The upper limit is twice the lower, so halving or doubling brings a tempo from 35 to 280 into
 * range: 160 becomes 80, and 60 becomes 120.
 */
const [MIN_BPM, MAX_BPM] = [70, 140];

/**
 * Up to 0.08 is added to these. The gaps are wide enough that a chorus stays the strongest label
 * and below 1.
 */
const SECTION_ENERGY = { intro: 0.3, verse: 0.52, chorus: 0.88, bridge: 0.64, outro: 0.34 };
export type SectionLabel = keyof typeof SECTION_ENERGY;
const SONG_BODY: SectionLabel[] = ['verse', 'chorus', 'verse', 'bridge', 'chorus'];

export const round2 = (value: number): number => Math.round(value * 100) / 100;

/**
 * One or two sections leave no room for an intro and outro, so they are a verse, then a chorus.
 * Eight give intro, verse, chorus, verse, bridge, chorus, verse, outro.
 */
function labelAt(index: number, count: number): SectionLabel {
  if (count < 3) return SONG_BODY[index]!;
  if (index === 0) return 'intro';
  return index === count - 1 ? 'outro' : SONG_BODY[(index - 1) % SONG_BODY.length]!;
}

function cutSections(durationMs: number, barMs: number, random: () => number) {
  const count = Math.min(MAX_SECTIONS, Math.max(1, Math.round(durationMs / TARGET_SECTION_MS)));
  // Neighbours share a boundary, so there are no gaps or overlaps. Inner ones snap to the nearest
  // bar, while the last is the real duration. With 2000 ms bars, 28,000 ms is cut at 10,000 and
  // 18,000.
  const boundary = (index: number) =>
    index === count ? durationMs : Math.round(Math.round((durationMs * index) / count / barMs) * barMs);
  return Array.from({ length: count }, (_, index) => {
    const label = labelAt(index, count);
    return {
      id: `S${index + 1}`,
      start_ms: boundary(index),
      end_ms: boundary(index + 1),
      label,
      energy: round2(SECTION_ENERGY[label] + random() * 0.08),
      confidence: round2(0.8 + random() * 0.15),
    };
  });
}

/** Simulates a beat tracker: a steady grid and a common song form over the file's real length. */
export function analyzeStructure(audio: SongAudio, knownBpm: number) {
  const random = seededRandom(audio.hash);
  const { durationMs } = audio;
  // A beat at half or double the tempo still coincides with the song's beats.
  const inRange = [1, 0.5, 2]
    .map((factor) => knownBpm * factor)
    .find((bpm) => bpm >= MIN_BPM && bpm <= MAX_BPM);
  // Reached when no multiple fits, as with a tempo of 0 or NaN. Only then does the tempo use up a
  // draw.
  const bpm = inRange ?? Math.round(MIN_BPM + random() * (MAX_BPM - MIN_BPM));
  const beatMs = 60_000 / bpm;

  const sections = cutSections(durationMs, beatMs * BEATS_PER_BAR, random);
  // Sections are in order and the first starts at 0, so the last one already started is the one
  // playing. Onsets use this as a probability: at 0.9, about nine beats in ten become onsets.
  const energyAt = (ms: number) => sections.findLast((section) => section.start_ms <= ms)!.energy;
  const strongest = sections.reduce((best, section) => (section.energy > best.energy ? section : best));

  const beats = Array.from({ length: Math.ceil(durationMs / beatMs) }, (_, index) => ({
    id: `beat_${index + 1}`,
    time_ms: Math.round(index * beatMs),
    downbeat: index % BEATS_PER_BAR === 0,
    confidence: round2(0.75 + random() * 0.2),
  }));

  return {
    schema_version: 'audio-analysis-v1',
    detector_version: 'local-1',
    audio_hash: audio.hash,
    duration_ms: durationMs,
    sample_rate: audio.sampleRate,
    channels: audio.channels,
    codec: audio.codec,
    bitrate: audio.bitrate,
    strongest_window: {
      start_ms: strongest.start_ms,
      end_ms: strongest.end_ms,
      normalized: strongest.energy,
    },
    tempo_candidates: [
      { bpm, confidence: 0.92 },
      { bpm: bpm / 2, confidence: 0.41 },
    ],
    energy_curve: Array.from({ length: ENERGY_POINTS }, (_, index) => {
      const time_ms = Math.round((index * durationMs) / ENERGY_POINTS);
      const normalized = round2(energyAt(time_ms) * (0.75 + random() * 0.25));
      return { time_ms, rms: round2(normalized * 0.3), normalized };
    }),
    beats,
    downbeats: beats
      .filter((beat) => beat.downbeat)
      .map(({ time_ms, confidence }, index) => ({ id: `downbeat_${index + 1}`, time_ms, confidence })),
    onsets: beats
      .filter((beat) => random() < energyAt(beat.time_ms))
      .map(({ time_ms }, index) => ({ id: `onset_${index + 1}`, time_ms, strength: energyAt(time_ms) })),
    sections,
    silence_fades: [
      { id: 'fade_1', start_ms: Math.max(0, durationMs - FADE_MS), end_ms: durationMs, type: 'fade_out' },
    ],
    warnings: [],
  };
}

export type SongStructure = ReturnType<typeof analyzeStructure>;
