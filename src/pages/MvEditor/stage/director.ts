import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { mvPreviewRevision } from '@/services/mv/mvPreviewCache/descriptor';
import { prefetchMvPreviewVideo } from '@/services/mv/mvPreviewCache/mvPreviewCache';
import { clipAt, clipSourceTime } from '../model/clips';
import { activeTransition, assignDecoders, buildClipChains, nextClip } from '../model/preview';
import { previewKey } from '../store/previewCopies';
import type { Composition } from './compositor';
import { type Decoder, type DecoderStatus, type DecoderTarget, isFullyBuffered, mediaUrl } from './decoder';
import type { MvPreviewStageProps } from './stageProps';

/** During a transition, the outgoing clip shows its last frame. */
const LAST_FRAME_SECONDS = 1 / 24;

type Inputs = Pick<MvPreviewStageProps, 'timeline' | 'transitions' | 'tasks' | 'playing'>;

export interface DirectedFrame {
  composition: Composition;
  /** The status of the clip that is playing: the shown one, or during a transition the incoming one. */
  lead: DecoderStatus;
}

/** Controls the two decoders for a point in time: one shows the clip, the other preloads the next one. */
export function createDirector(decoders: readonly [Decoder, Decoder]) {
  const prefetched = new Set<string>();
  let chained: Inputs['timeline'] = [];
  let chains = buildClipChains(chained);

  function keepOnDevice({ video }: Decoder, task: DecoderTarget['task']): void {
    if (!task?.preview_url || task.local_preview_url) return;
    const key = previewKey(task);
    if (prefetched.has(key) || !isFullyBuffered(video)) return;
    prefetched.add(key);
    void prefetchMvPreviewVideo(task.id, mediaUrl(task.preview_url), mvPreviewRevision(task));
  }

  function driveDecoder(decoder: Decoder, target: DecoderTarget | undefined, isStalled: boolean) {
    const status = decoder.drive(target, isStalled);
    keepOnDevice(decoder, target?.task);
    return { status, layer: { video: decoder.video, hasFrame: status.frameReady } };
  }

  function drivePair(
    first: DecoderTarget | undefined,
    second: DecoderTarget | undefined,
    isStalled: boolean,
  ) {
    const held = decoders.map(({ chainKey }) => chainKey);
    const [slotA, slotB] = assignDecoders(held, first?.chainKey ?? '', second?.chainKey ?? '');
    return {
      a: driveDecoder(decoders[slotA], first, isStalled),
      b: driveDecoder(decoders[slotB], second, isStalled),
    };
  }

  return (
    { timeline, transitions, tasks, playing }: Inputs,
    time: number,
    isStalled: boolean,
  ): DirectedFrame => {
    if (timeline !== chained) [chained, chains] = [timeline, buildClipChains(timeline)];
    const heldAt = (clip: MvTimelineClip, sourceTime: number): DecoderTarget => ({
      clip,
      task: tasks.find(({ id }) => id === clip.task_id),
      chainKey: chains.get(clip.clip_id) ?? clip.clip_id,
      sourceTime,
    });
    const running = (clip: MvTimelineClip) => ({
      ...heldAt(clip, clipSourceTime(clip, time - clip.start)),
      play: playing,
    });

    const transition = activeTransition(transitions, timeline, time);
    if (transition) {
      const { from, to, type, progress } = transition;
      const lastFrame = from && heldAt(from, Math.max(from.trim_in, from.trim_out - LAST_FRAME_SECONDS));
      const { a, b } = drivePair(lastFrame, running(to), isStalled);
      return { composition: { outgoing: a.layer, incoming: b.layer, type, progress }, lead: b.status };
    }

    const clip = clipAt(timeline, time);
    const shown = clip && running(clip);
    const next = nextClip(timeline, chains, shown?.chainKey ?? '', time);
    const { a, b } = drivePair(shown, next && { ...heldAt(next, next.trim_in), preload: playing }, isStalled);
    const incoming = { ...b.layer, hasFrame: false };
    return { composition: { outgoing: a.layer, incoming, type: 'fade', progress: 0 }, lead: a.status };
  };
}
