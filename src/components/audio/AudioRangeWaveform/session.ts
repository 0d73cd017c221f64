/*
 * Loads one audio source, draws it with WaveSurfer and holds its range, zoom and undo history
 * until `end()`. Every change of the view goes through `show`, which passes a new object to
 * `onView`. The range in the view is the one that counts: dragging the region on the display
 * updates it, and the other ways to change it move the region along. A change that can be undone
 * takes a snapshot first and gives it to `remember` afterwards. Range and playback calls do
 * nothing until the audio is ready.
 */
import WaveSurfer from 'wavesurfer.js';
import RegionsPlugin, { type Region } from 'wavesurfer.js/plugins/regions';
import { afterTwoFrames } from '@/lib/async/frames';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { clamp } from '@/lib/numbers';
import { audioToolFailure } from '@/services/music/audioTools';
import { WAVEFORM_DISPLAY } from '../waveform';
import { type AudioRange, fitRange, initialRange, sameRange } from './range';
import { loadWaveformSource } from './sources';
import { pushUndo, type WaveformUndoEntry } from './undo';
import { displayZoom, fitZoom, type ZoomRequest, type ZoomView } from './zoom';

/** The state of the waveform, as the component renders it. */
export interface WaveformView {
  /**
   * No call leads back to `loading`; another try needs a new session.
   */
  phase: 'loading' | 'ready' | 'failed';
  error: string;
  range: AudioRange;
  currentTime: number;
  playing: boolean;
  canUndo: boolean;
}

export interface WaveformSessionOptions {
  container: HTMLElement;
  sourceUrl: string;
  rangeEditable: boolean;
  minRangeSeconds: number;
  initialStart: number;
  initialEnd: number;
  onView(view: WaveformView): void;
  onRangeChange(range: AudioRange): void;
  onCurrentTimeChange(seconds: number): void;
  onReady(display: WaveSurfer, duration: number): void;
  onDestroy(display: WaveSurfer): void;
  onPlayingChange(playing: boolean): void;
  onLoadError(message: string): void;
  loadFailedText(): string;
}

export const emptyView: WaveformView = {
  phase: 'loading',
  error: '',
  range: { start: 0, end: 0, duration: 0 },
  currentTime: 0,
  playing: false,
  canUndo: false,
};

const DISPLAY = {
  ...WAVEFORM_DISPLAY,
  barWidth: 1,
  barGap: 0.85,
  dragToSeek: true,
  fillParent: true,
  hideScrollbar: true,
  minPxPerSec: 0,
} as const;

/** The lifetime of one audio source on one waveform. */
export function startWaveform(options: WaveformSessionOptions) {
  const { container, minRangeSeconds } = options;
  let view = emptyView;
  // Aborted by `end()`: cancels the load and marks whatever still arrives as too late.
  const life = new AbortController();
  let display: WaveSurfer | null = null;
  let region: Region | null = null;
  let undoStack: WaveformUndoEntry[] = [];
  // The state before the drag in progress; null between drags.
  let beforeDrag: WaveformUndoEntry | null = null;
  // The wanted zoom in pixels per second, which may be one frame ahead of the display.
  let zoom = 0;
  let pendingZoom: (ZoomRequest & { frame: number }) | null = null;
  let { initialStart, initialEnd } = options;

  const show = (change: Partial<WaveformView>): void => {
    view = { ...view, ...change };
    options.onView(view);
  };
  const wholeZoom = (): number => fitZoom(container.clientWidth, view.range.duration);

  const snapshot = (): WaveformUndoEntry => {
    // The time in the middle of the visible part, since a pixel offset means another time at each
    // zoom. With a width of 360, zoom 60 and scroll 1200 it is (1200 + 180) / 60 = 23 seconds, and
    // `undo` gets back 23 × 60 − 180 = 1200.
    const middle = display && zoom > 0 ? (display.getScroll() + container.clientWidth / 2) / zoom : 0;
    return { range: view.range, zoom, scrollTime: Math.min(view.range.duration, middle) };
  };
  // Call it after the change, because it takes the state afterwards from a new snapshot.
  const remember = (before: WaveformUndoEntry): void => {
    undoStack = pushUndo(undoStack, before, snapshot());
    show({ canUndo: undoStack.length > 0 });
  };

  const announceRange = (range: AudioRange): void => {
    show({ range });
    options.onRangeChange(range);
  };
  // Without editing there is no region, and only the view changes.
  const moveRegion = ({ start, end }: AudioRange): void => region?.setOptions({ start, end });

  // Runs in the requested frame, or earlier when called directly. The zoom comes before the
  // scroll, as the position may lie beyond the width that the old zoom gives.
  const applyPendingZoom = (): void => {
    if (!pendingZoom) return;
    cancelAnimationFrame(pendingZoom.frame);
    display?.zoom(displayZoom(pendingZoom.zoom, wholeZoom()));
    display?.setScroll(pendingZoom.scroll);
    pendingZoom = null;
  };

  // Keeps the range inside the audio; the minimum length comes from the region's own `minLength`.
  function takeRegionRange(from: Region): void {
    const { duration } = view.range;
    const start = clamp(from.start, 0, duration);
    announceRange({ start, end: Math.max(start, Math.min(from.end || duration, duration)), duration });
  }

  function followRegion(created: Region): void {
    // Only one region may exist, so a newly created one replaces the one before.
    if (region !== created) region?.remove();
    region = created;
    created.on('update', () => {
      // Only the first update takes the snapshot, and before the range changes, so a whole drag
      // becomes one undo step.
      beforeDrag ??= snapshot();
      takeRegionRange(created);
    });
    created.on('update-end', () => {
      takeRegionRange(created);
      if (beforeDrag) remember(beforeDrag);
      beforeDrag = null;
    });
  }

  function becomeReady(
    shown: WaveSurfer,
    regions: InstanceType<typeof RegionsPlugin> | null,
    duration: number,
  ): void {
    const range = initialRange(initialStart, initialEnd, duration, minRangeSeconds);
    // Has to come before `wholeZoom()`, which reads the duration from the view, where it is 0
    // until now.
    announceRange(range);
    zoom = wholeZoom();
    regions?.addRegion({
      id: 'adapt-range',
      start: range.start,
      end: range.end,
      drag: false,
      resize: true,
      minLength: Math.min(minRangeSeconds, duration),
      color: 'rgba(255, 255, 255, 0.09)',
    });
    show({ phase: 'ready' });
    options.onReady(shown, duration);
  }

  function followPlayback(shown: WaveSurfer): void {
    const setPlaying = (playing: boolean) => () => {
      show({ playing });
      options.onPlayingChange(playing);
    };
    shown.on('timeupdate', (seconds) => {
      show({ currentTime: seconds });
      options.onCurrentTimeChange(seconds);
      // Applies only during playback: a user may seek past the end while paused, and the position
      // stays.
      if (shown.isPlaying() && seconds >= view.range.end) {
        shown.pause();
        shown.setTime(view.range.start);
      }
    });
    shown.on('play', () => takeAudioFocus(shown));
    shown.on('play', setPlaying(true));
    shown.on('pause', setPlaying(false));
    shown.on('finish', setPlaying(false));
    shown.on('error', () => fail(new Error('')));
  }

  function fail(error: unknown): void {
    // Ending the session can make the running load fail, which is no error to show.
    if (life.signal.aborted) return;
    const message = audioToolFailure(error, options.loadFailedText());
    show({ phase: 'failed', error: message });
    options.onLoadError(message);
  }

  async function load(): Promise<void> {
    options.onLoadError('');
    options.onCurrentTimeChange(0);
    const [source] = await Promise.all([
      loadWaveformSource(options.sourceUrl, life.signal),
      // A cached source is available at once, and drawing it would delay the page's first paint.
      new Promise<void>((resolve) => afterTwoFrames(resolve)),
    ]);
    // If `end()` has already run, a display created now would never be destroyed.
    if (life.signal.aborted) return;
    const colors = getComputedStyle(container);
    // The text color stands in when the property is unset or blank.
    const waveColor = colors.getPropertyValue('--waveform-color').trim() || colors.color;
    const regions = options.rangeEditable ? RegionsPlugin.create() : null;
    const shown = WaveSurfer.create({
      ...DISPLAY,
      container,
      waveColor,
      progressColor: waveColor,
      url: source.objectUrl,
      peaks: source.peaks,
      duration: source.duration,
      plugins: regions ? [regions] : [],
    });
    display = shown;
    // Registered before `becomeReady` adds the first region, which would otherwise not be
    // followed.
    regions?.on('region-created', followRegion);
    shown.on('ready', (duration) => becomeReady(shown, regions, duration));
    followPlayback(shown);
  }

  // Replaces the view of an earlier session, such as its error, before anything is loaded.
  options.onView(view);
  load().catch(fail);

  return {
    setRange(start: number, end: number): void {
      if (view.phase !== 'ready') return;
      const range = fitRange(start, end, view.range.duration, minRangeSeconds);
      if (sameRange(range, view.range)) return;
      // Must precede `announceRange`, which overwrites the range that the snapshot reads.
      const before = snapshot();
      announceRange(range);
      moveRegion(range);
      remember(before);
    },

    /** Takes over a new range from the caller: shown and undoable, but not reported back. */
    adoptRange(start: number, end: number): void {
      // Stored even while loading, because `becomeReady` builds the first range from these.
      initialStart = start;
      initialEnd = end;
      if (view.phase !== 'ready') return;
      const range = initialRange(start, end, view.range.duration, minRangeSeconds);
      if (sameRange(range, view.range)) return;
      const before = snapshot();
      show({ range });
      moveRegion(range);
      remember(before);
    },

    undo(): void {
      // A zoom still waiting for its frame would otherwise be drawn over the restored one.
      applyPendingZoom();
      const entry = undoStack.at(-1);
      if (!entry || !display) return;
      undoStack = undoStack.slice(0, -1);
      announceRange(entry.range);
      moveRegion(entry.range);
      // The container may have changed its width since the snapshot, so the zoom that fits the
      // whole audio is the lower limit.
      zoom = Math.max(entry.zoom, wholeZoom());
      display.zoom(displayZoom(zoom, wholeZoom()));
      display.setScroll(Math.max(0, entry.scrollTime * zoom - container.clientWidth / 2));
      show({ canUndo: undoStack.length > 0 });
    },

    togglePlayback(): void {
      if (view.phase !== 'ready' || !display) return;
      if (display.isPlaying()) {
        display.pause();
        return;
      }
      const time = display.getCurrentTime();
      // The end itself counts as outside: with a range of 2 to 3, playing from 3 restarts at 2,
      // while 2.5 goes on from there.
      if (time < view.range.start || time >= view.range.end) display.setTime(view.range.start);
      display.play().catch(() => {});
    },

    /** Null while there is nothing to zoom. */
    zoomView(): ZoomView | null {
      if (view.phase !== 'ready' || !display) return null;
      // `zoom` already has the requested value, so the scroll must come from the same request and
      // not from the display, which lags behind.
      const scroll = pendingZoom?.scroll ?? display.getScroll();
      return { width: container.clientWidth, duration: view.range.duration, fit: wholeZoom(), zoom, scroll };
    },
    snapshot,
    remember,
    applyPendingZoom,

    /**
     * Fingers move more often than the display can draw, so only the latest request is applied
     * in the next frame.
     */
    requestZoom(next: ZoomRequest): void {
      zoom = next.zoom;
      if (pendingZoom) cancelAnimationFrame(pendingZoom.frame);
      pendingZoom = { ...next, frame: requestAnimationFrame(applyPendingZoom) };
    },

    end(): void {
      // Comes first, so that nothing the ending sets off is reported as a failure.
      life.abort();
      if (pendingZoom) cancelAnimationFrame(pendingZoom.frame);
      pendingZoom = null;
      // The display stops playing without an event.
      if (view.playing) options.onPlayingChange(false);
      if (display) {
        // The caller gets the display while it still works.
        options.onDestroy(display);
        display.destroy();
      }
      display = null;
      region = null;
    },
  };
}

export type WaveformSession = ReturnType<typeof startWaveform>;
