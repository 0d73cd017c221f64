import { PreviewPitchShifter } from '@/lib/media/PreviewPitchShifter';
import { dbToGain, envelopeValueAt } from '@/services/music/model/gain';
import { isAudible, type StemTrack } from '../model/track';

const SMOOTHING_SECONDS = 0.02;

/** When playback starts on the context's clock, and at which second of the timeline. */
export interface Cue {
  at: number;
  offset: number;
}

/** source → equaliser → pitch shifter → panner → gain → output. */
function startVoice(context: BaseAudioContext, initial: StemTrack, buffer: AudioBuffer, cue: Cue) {
  const source = new AudioBufferSourceNode(context, { buffer });
  const eqFilters = initial.eqBands.map(
    ({ freq, q, gain_db }) =>
      new BiquadFilterNode(context, { type: 'peaking', frequency: freq, Q: q, gain: gain_db }),
  );
  const pitchShifter = new PreviewPitchShifter(context);
  const panner = new StereoPannerNode(context, { pan: initial.pan });
  const output = new GainNode(context, { gain: 0 });
  eqFilters.reduce<AudioNode>((before, filter) => before.connect(filter), source).connect(pitchShifter.input);
  pitchShifter.output.connect(panner).connect(output).connect(context.destination);
  source.start(cue.at, Math.min(cue.offset, buffer.duration));
  let applied: { track: StemTrack; audible: boolean } | undefined;

  /** The envelope spans the track's own length, not the timeline's. */
  function scheduleGain({ gainDb, volumeEnvelope }: StemTrack, audible: boolean, now: number): void {
    const level = audible ? dbToGain(gainDb) : 0;
    const origin = cue.at - cue.offset;
    output.gain.cancelScheduledValues(now);
    output.gain.setValueAtTime(
      level * envelopeValueAt(volumeEnvelope, (now - origin) / buffer.duration),
      now,
    );
    for (const { t, v } of volumeEnvelope) {
      const time = origin + t * buffer.duration;
      if (time > now) output.gain.linearRampToValueAtTime(level * v, time);
    }
  }

  return {
    trackId: initial.id,
    source,

    apply(track: StemTrack, audible: boolean): void {
      // A brush stroke changes one track in every frame; the others keep their ramps.
      if (applied?.track === track && applied.audible === audible) return;
      applied = { track, audible };
      const now = Math.max(context.currentTime, cue.at);
      scheduleGain(track, audible, now);
      pitchShifter.setPitch(track.pitchSemitones);
      panner.pan.setTargetAtTime(track.pan, now, SMOOTHING_SECONDS);
      for (const [index, { gain_db, q }] of track.eqBands.entries()) {
        eqFilters[index]?.gain.setTargetAtTime(gain_db, now, SMOOTHING_SECONDS);
        eqFilters[index]?.Q.setTargetAtTime(q, now, SMOOTHING_SECONDS);
      }
    },

    stop(): void {
      source.onended = null;
      source.stop();
      source.disconnect();
      pitchShifter.destroy();
      output.disconnect();
    },
  };
}

/**
 * Plays every loaded track in sync. Those that aren't audible run silently, so that they can be
 * switched on at once.
 */
export function startVoices(context: BaseAudioContext, tracks: StemTrack[], cue: Cue) {
  const voices = tracks.flatMap((track) =>
    track.buffer ? [startVoice(context, track, track.buffer, cue)] : [],
  );

  function update(current: StemTrack[]): void {
    for (const voice of voices) {
      const track = current.find(({ id }) => id === voice.trackId);
      if (track) voice.apply(track, isAudible(track, current));
    }
  }
  update(tracks);

  return {
    update,
    /** Calls the listener when the tracks with this duration have ended. */
    onEnded(duration: number, listener: () => void): void {
      for (const { source } of voices) if (source.buffer?.duration === duration) source.onended = listener;
    },
    stop(): void {
      for (const voice of voices) voice.stop();
    },
  };
}
