import type { EnvelopePoint } from '@/services/music/model/gain';
import type { MasteringPreset } from '@/services/music/model/mastering';
import { decodeAudio } from '../../../media/decodeAudio';
import type { Sound } from '../../../media/wav';
import { encodeAudio, type RenderedAudio } from './audioFiles';
import { addToMix, applyGain, type EqBand, peakingEq, shiftAndStretch, softLimit } from './effects';

export interface MixTrack {
  gain_db: number;
  pan: number;
  pitch_semitones: number;
  key_shift_semitones: number;
  muted: boolean;
  volume_envelope: EnvelopePoint[];
  eq_bands: EqBand[];
}

const PRESETS: Record<MasteringPreset, { driveDb: number; freq: number; gain_db: number }> = {
  balanced: { driveDb: 2, freq: 1000, gain_db: 1 },
  streaming: { driveDb: 4, freq: 3000, gain_db: 1.5 },
  loud: { driveDb: 9, freq: 2000, gain_db: 2 },
  warm: { driveDb: 3, freq: 180, gain_db: 4 },
};

/** An empty stereo mix. */
export const emptyMix = (): Sound => [new Float32Array(), new Float32Array()];

/** Returns the mix with one more track. A muted track only affects the length. */
export async function addTrack(mix: Sound, file: Uint8Array<ArrayBuffer>, track: MixTrack): Promise<Sound> {
  const source = await decodeAudio(file);
  if (track.muted) return addToMix(mix, source, 0, 0);
  const equalised = track.eq_bands.reduce(peakingEq, source);
  const shifted = shiftAndStretch(equalised, track.pitch_semitones + track.key_shift_semitones);
  return addToMix(mix, applyGain(shifted, track.gain_db, track.volume_envelope), track.pan);
}

function master(mix: Sound, preset: MasteringPreset): RenderedAudio {
  const { driveDb, freq, gain_db } = PRESETS[preset];
  return encodeAudio(softLimit(peakingEq(mix, { freq, gain_db, q: 0.7 }), driveDb));
}

/** The mix itself, followed by a master for each preset. */
export const renderMix = (mix: Sound, presets: MasteringPreset[]): RenderedAudio[] => [
  encodeAudio(mix),
  ...presets.map((preset) => master(mix, preset)),
];

export async function renderMasters(
  file: Uint8Array<ArrayBuffer>,
  presets: MasteringPreset[],
): Promise<RenderedAudio[]> {
  const mix = await decodeAudio(file);
  return presets.map((preset) => master(mix, preset));
}
