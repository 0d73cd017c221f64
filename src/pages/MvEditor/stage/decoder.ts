import { clamp } from '@/lib/numbers';
import { bffUrl } from '@/platform/urls';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { clampRate } from '@/services/mv/model/timeline/timeline';
import { clipRate } from '../model/clips';
import { type PreviewTask, previewVideoUrl } from '../model/preview';
import { isInterruption } from '../store/songAudio';

/**
 * How far the video may be off before it seeks. The tolerance is larger during playback, where seeking causes
 * stutter.
 */
const DRIFT_SECONDS = { playing: 0.35, paused: 1 / 30 };
/** How much has to be buffered. More after a stall, so that playback doesn't stop again at once. */
const BUFFER_SECONDS = { flowing: 0.25, stalled: 1.25 };
const RELOAD_PAUSE_MS = 3000;
const TOLERANCE_SECONDS = 0.05;
const EDGE_SECONDS = 0.1;

export interface DecoderStatus {
  /** Whether the clip has a video, or will have one soon. */
  available: boolean;
  /** The video couldn't be loaded. Loading is tried again. */
  failed: boolean;
  frameReady: boolean;
  /** The frame is the requested one. */
  targetReady: boolean;
  /** Enough is buffered to continue playing. */
  playbackReady: boolean;
}

export interface DecoderTarget {
  clip: MvTimelineClip;
  task: PreviewTask | undefined;
  chainKey: string;
  sourceTime: number;
  play?: boolean;
  preload?: boolean;
}

const notReady = (available: boolean, failed = false): DecoderStatus => ({
  available,
  failed,
  frameReady: false,
  targetReady: false,
  playbackReady: false,
});

export const mediaUrl = (url: string): string => (/^(?:https?:\/\/|blob:)/i.test(url) ? url : bffUrl(url));

const bufferedRanges = ({ buffered }: HTMLVideoElement) =>
  Array.from({ length: buffered.length }, (_, index) => ({
    start: buffered.start(index),
    end: buffered.end(index),
  }));

function bufferedAheadSeconds(video: HTMLVideoElement, time: number): number {
  const range = bufferedRanges(video).find(
    ({ start, end }) => start - TOLERANCE_SECONDS <= time && time <= end + TOLERANCE_SECONDS,
  );
  return range ? Math.max(0, range.end - time) : 0;
}

export const isFullyBuffered = (video: HTMLVideoElement): boolean =>
  video.duration > 0 &&
  bufferedRanges(video).some(
    ({ start, end }) => start <= EDGE_SECONDS && end >= video.duration - EDGE_SECONDS,
  );

/**
 * Controls one of the stage's two video elements. `drive` is called for each frame to bring it to a clip's
 * frame.
 */
export class Decoder {
  /** The chain whose video is loaded; empty if there is none. */
  chainKey = '';
  private url = '';
  private playRequest: Promise<void> | null = null;
  /** Null unless the video has failed to load. */
  private reloadAtMs: number | null = null;

  constructor(
    readonly video: HTMLVideoElement,
    private readonly onPlaybackError: () => void,
  ) {}

  get isBusy(): boolean {
    const { video } = this;
    if (video.error) return this.isReloadDue;
    return Boolean(this.url) && (video.seeking || video.readyState < video.HAVE_FUTURE_DATA);
  }

  private get isReloadDue(): boolean {
    return this.reloadAtMs !== null && performance.now() >= this.reloadAtMs;
  }

  unload(): void {
    if (!this.url) return;
    this.chainKey = this.url = '';
    this.playRequest = null;
    this.reloadAtMs = null;
    this.video.pause();
    this.video.removeAttribute('src');
    this.video.load();
  }

  drive(target: DecoderTarget | undefined, isStalled: boolean): DecoderStatus {
    const url = target?.task && previewVideoUrl(target.task);
    if (!target || !url) {
      this.unload();
      return notReady(Boolean(target?.task?.preview_cache_pending));
    }
    const { video } = this;
    this.load(target, url);
    if (video.error) {
      if (this.isReloadDue) {
        this.unload();
        this.load(target, url);
      }
      this.reloadAtMs ??= performance.now() + RELOAD_PAUSE_MS;
      return notReady(false, true);
    }
    // A video that has failed before may never load, so playback doesn't wait for it again.
    const hasFailed = this.reloadAtMs !== null;
    if (video.readyState < video.HAVE_METADATA) return notReady(!hasFailed, hasFailed);
    this.reloadAtMs = null;

    this.seek(target);
    const status = this.statusFor(target, isStalled);
    if (target.play && status.playbackReady) this.play();
    else if (!video.paused) video.pause();
    return status;
  }

  private load({ chainKey, play, preload }: DecoderTarget, url: string): void {
    const { video } = this;
    if (chainKey !== this.chainKey || url !== this.url) {
      this.unload();
      this.chainKey = chainKey;
      this.url = url;
      video.preload = play || preload ? 'auto' : 'metadata';
      video.src = mediaUrl(url);
      video.load();
    } else if ((play || preload) && video.preload !== 'auto') {
      video.preload = 'auto';
      if (preload) video.load();
    }
  }

  private seek({ clip, sourceTime, play }: DecoderTarget): void {
    const { video } = this;
    const rate = clampRate(clipRate(clip));
    if (video.playbackRate !== rate) video.playbackRate = rate;
    const time = clamp(sourceTime, 0, video.duration || sourceTime);
    const drift = Math.abs(video.currentTime - time);
    if (!video.seeking && drift > DRIFT_SECONDS[play ? 'playing' : 'paused']) video.currentTime = time;
  }

  private statusFor({ clip, sourceTime }: DecoderTarget, isStalled: boolean): DecoderStatus {
    const { video } = this;
    // A video may be slightly shorter than its task says. Its last frame is then shown until the clip ends.
    const videoEnd = video.duration || Number.POSITIVE_INFINITY;
    const frameReady = !video.seeking && video.readyState >= video.HAVE_CURRENT_DATA;
    const remaining = Math.max(0, (Math.min(clip.trim_out, videoEnd) - sourceTime) / video.playbackRate);
    const needed =
      Math.min(BUFFER_SECONDS[isStalled ? 'stalled' : 'flowing'], remaining) * video.playbackRate;
    // Safari's engine may know either of the two only once the video plays.
    const isBuffered =
      video.readyState === video.HAVE_ENOUGH_DATA ||
      bufferedAheadSeconds(video, sourceTime) + TOLERANCE_SECONDS >= needed;
    return {
      available: true,
      failed: false,
      frameReady,
      targetReady:
        frameReady && Math.abs(video.currentTime - Math.min(sourceTime, videoEnd)) <= TOLERANCE_SECONDS,
      playbackReady: frameReady && (remaining <= EDGE_SECONDS || video.ended || isBuffered),
    };
  }

  private play(): void {
    // `play()` would restart a video that has ended.
    if (!this.video.paused || this.video.ended || this.playRequest) return;
    const request = this.video
      .play()
      .catch((error) => {
        if (!isInterruption(error)) this.onPlaybackError();
      })
      .finally(() => {
        if (this.playRequest === request) this.playRequest = null;
      });
    this.playRequest = request;
  }
}
