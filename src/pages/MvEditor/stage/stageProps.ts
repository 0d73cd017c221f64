import type { RefObject } from 'react';
import type { MvAspectRatio } from '@/services/mv/model/aspectRatios';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransition } from '@/services/mv/model/timeline/transitions';
import type { CuePatch } from '../model/cueEdits';
import type { PreviewTask } from '../model/preview';

export interface MvPreviewStageProps {
  aspectRatio: MvAspectRatio;
  timeline: readonly MvTimelineClip[];
  transitions: readonly MvTransition[];
  subtitles: readonly MvSubtitle[];
  tasks: readonly PreviewTask[];
  storyboardDisplayUrls: Readonly<Record<string, string>>;
  /** The time for the subtitles and the scrub frames. */
  playhead: number;
  /** The time for the video, read on every frame. */
  playheadRef: RefObject<number>;
  playing: boolean;
  scrubbing: boolean;
  selectedCueId: string;
  subtitleEditing: boolean;
  onSelectSubtitle: (cueId: string) => void;
  /** Called when the user touches or releases a subtitle. In between, the stage must not move. */
  onHoldSubtitle: (isHeld: boolean) => void;
  onUpdateSubtitle: (cueId: string, patch: CuePatch) => void;
  /** While true, the clock has to wait for the video. */
  onBufferingChange: (buffering: boolean) => void;
  onPlaybackError: () => void;
}
