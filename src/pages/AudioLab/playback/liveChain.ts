import { PreviewPitchShifter } from '@/lib/media/PreviewPitchShifter';
import { type Edit, gainEnvelopeAt } from '../model/edit';

/** Short enough to follow a fade, long enough to keep a change from clicking. */
const GAIN_SMOOTHING_SECONDS = 0.012;

/** source → pitch shifter → gain → output. The tempo is the source's own playback rate. */
export function connectLiveChain(source: AudioNode) {
  const { context } = source;
  const shifter = new PreviewPitchShifter(context);
  const output = context.createGain();
  source.connect(shifter.input);
  shifter.output.connect(output).connect(context.destination);

  return {
    /** Updates the chain to the edit's sound at this time of the source. */
    apply(edit: Edit, sourceTime: number): void {
      shifter.setPitch(edit.pitch);
      output.gain.cancelScheduledValues(context.currentTime);
      output.gain.setTargetAtTime(
        gainEnvelopeAt(edit, sourceTime),
        context.currentTime,
        GAIN_SMOOTHING_SECONDS,
      );
    },
    disconnect(): void {
      source.disconnect();
      shifter.destroy();
      output.disconnect();
    },
  };
}

/** An element can be bound to only one context, so both have the same lifetime. Null without Web Audio. */
export function connectPreviewGraph(media: HTMLMediaElement) {
  let context: AudioContext | undefined;
  const close = () => void context?.close().catch(() => {});
  try {
    context = new AudioContext();
    const chain = connectLiveChain(context.createMediaElementSource(media));
    return {
      apply: chain.apply,
      resume: () => void context?.resume().catch(() => {}),
      teardown(): void {
        chain.disconnect();
        close();
      },
    };
  } catch {
    close();
    return null;
  }
}

export type PreviewGraph = ReturnType<typeof connectPreviewGraph>;
