import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';

const MAX_ENERGY_BARS = 120;
const MAX_MARKS = 90;
const MIN_MARK_OPACITY = 0.25;

function thinned<Item>(items: readonly Item[], limit: number): Item[] {
  const step = Math.max(1, Math.ceil(items.length / limit));
  return items.filter((_, index) => index % step === 0);
}

export interface TimelineMark {
  id: string;
  timeMs: number;
  opacity?: number;
  title?: string;
}

const markOf = ({ id, time_ms }: { id: string; time_ms: number }, level: number): TimelineMark => ({
  id,
  timeMs: time_ms,
  opacity: Math.max(MIN_MARK_OPACITY, level),
});

/** Thinned out, so that a long song doesn't add too many elements to the page. */
export function timelineMarks({ energy_curve, beats, downbeats, onsets }: MvAudioAnalysis) {
  const beatMarks = (all: typeof downbeats) =>
    thinned(all, MAX_MARKS).map((beat) => markOf(beat, beat.confidence || 0.5));
  return {
    energy: thinned(energy_curve, MAX_ENERGY_BARS),
    beats: beatMarks(beats),
    downbeats: beatMarks(downbeats),
    onsets: [...onsets]
      .sort((a, b) => b.strength - a.strength)
      .slice(0, MAX_MARKS)
      .sort((a, b) => a.time_ms - b.time_ms)
      .map((onset) => markOf(onset, onset.strength || 0.4)),
  };
}
