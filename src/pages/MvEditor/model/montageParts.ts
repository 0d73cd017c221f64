/** The clips, transitions and subtitles of a cut, which two devices may edit independently. */
import { normalizeClipTransitions } from '@/services/mv/model/timeline/transitions';
import { clipById } from './clips';
import { cutBoundaries } from './cuts';
import type { Montage } from './editorState';

const shotOf = ({ clips }: Montage, clipId: string) => clipById(clips, clipId)?.storyboard_id;

/** Without the ids of clips: those that the editor places by itself have random ones on each device. */
export const montageParts = (montage: Montage): [clips: object[], transitions: object[], cues: object[]] => [
  montage.clips.map(({ clip_id: _, ...clip }) => clip),
  montage.transitions.map(({ from_clip_id, to_clip_id, type, duration }) => ({
    from: shotOf(montage, from_clip_id),
    to: shotOf(montage, to_clip_id),
    type,
    duration,
  })),
  montage.cues,
];

/** Moves the transitions to the same shots' clips in another list, as far as these still meet. */
function transitionsFor(clips: Montage['clips'], source: Montage): Montage['transitions'] {
  const cuts = cutBoundaries(clips, []);
  const moved = source.transitions.map((transition) => {
    const { from_clip_id, to_clip_id } = transition;
    const start = clipById(source.clips, to_clip_id)?.start ?? 0;
    const [cut] = cuts
      .filter(
        ({ from, to }) =>
          from.storyboard_id === shotOf(source, from_clip_id) &&
          to.storyboard_id === shotOf(source, to_clip_id),
      )
      .sort((a, b) => Math.abs(a.to.start - start) - Math.abs(b.to.start - start));
    return { ...transition, from_clip_id: cut?.from.clip_id, to_clip_id: cut?.to.clip_id };
  });
  return normalizeClipTransitions(moved, clips);
}

/** Takes the parts marked as `isOwn` from the device's copy and the others from the server's. */
export function joinMontages(device: Montage, server: Montage, isOwn: readonly boolean[]): Montage {
  const [hasOwnClips, hasOwnTransitions, hasOwnCues] = isOwn;
  const { clips } = hasOwnClips ? device : server;
  return {
    clips,
    transitions: transitionsFor(clips, hasOwnTransitions ? device : server),
    cues: (hasOwnCues ? device : server).cues,
  };
}
