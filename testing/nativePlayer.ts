import type { NativePlayerState, NativeTrack } from '@/platform/plugins/musicPlayer';

/**
 * Adds the Android shell's music player to the simulated shell: it has a queue, follows the repeat mode,
 * skips the tails of songs and sends events. Call it after `simulatePhoneShell`, in a journey as a second
 * init script. With `silent` it loads no audio, and only `playTo` moves its position.
 */
export interface SimulatedNativePlayer {
  /** Makes the next call of this method fail. */
  failNext(method: string): void;
  /** Reports a playback error, such as for an expired URL. */
  failPlayback(): void;
  playTo(seconds: number): void;
}

declare global {
  var nativePlayer: SimulatedNativePlayer;
}

/** Runs in the page, where a journey injects it as text, so it can't refer to anything outside its body. */
export function simulateNativePlayer({ silent = false } = {}): SimulatedNativePlayer {
  type Queue = { tracks: NativeTrack[]; repeatMode: string };

  const audio = silent ? null : new Audio();
  const failing = new Set<string>();
  let queue: Queue = { tracks: [], repeatMode: 'all' };
  let current: NativeTrack | undefined;
  let playing = false;
  let loading = false;
  let position = 0;
  let preset = 'off';

  const duration = () => audio?.duration || (current?.durationMs ?? 0) / 1000;
  const queueIndex = () => queue.tracks.findIndex(({ id }) => id === current?.id);
  const state = (): NativePlayerState => ({
    playing,
    loading,
    currentTime: position,
    duration: duration(),
    queueIndex: queueIndex(),
    trackId: current?.id ?? '',
  });
  const emit = (event: string) => phoneShell.fire(`VesaroMusicPlayer.${event}`, state());

  function setPlaying(value: boolean): void {
    if (value && !current) throw new Error('The queue is empty');
    playing = value;
    if (value) audio?.play().catch(() => {});
    else audio?.pause();
    emit('stateChanged');
  }

  function load(track: NativeTrack | undefined): void {
    if (!track?.audioUrl) throw new Error('The track has no source');
    current = track;
    position = 0;
    if (audio) audio.src = track.audioUrl;
  }

  function start(index: number): void {
    load(queue.tracks[index]);
    playing = false;
    loading = true;
    emit('trackChanged');
    loading = false;
    setPlaying(true);
  }

  function step(direction: number): void {
    const { length } = queue.tracks;
    const offset = queue.repeatMode === 'shuffle' ? 1 + Math.floor(Math.random() * (length - 1)) : direction;
    start((queueIndex() + offset + length) % length);
  }

  const player: SimulatedNativePlayer = {
    failNext: (method) => failing.add(method),
    failPlayback() {
      playing = false;
      emit('error');
    },
    playTo(seconds) {
      position = seconds;
      if (!current || !playing) return;
      const end = duration() - current.aiSkipTailSeconds;
      if (end <= 0 || seconds < end) emit('stateChanged');
      else if (queue.repeatMode === 'one') start(queueIndex());
      else step(1);
    },
  };
  audio?.addEventListener('timeupdate', () => player.playTo(audio.currentTime));
  audio?.addEventListener('error', player.failPlayback);

  // A method that returns nothing responds with the player's state.
  const methods: Record<string, (options: never) => unknown> = {
    playQueue(options: Queue & { startIndex: number }) {
      queue = options;
      start(options.startIndex);
    },
    setQueue(options: Queue & { queueIndex: number }) {
      queue = options;
      if (!current) load(options.tracks[options.queueIndex]);
    },
    next: () => step(1),
    prev: () => step(-1),
    pause: () => setPlaying(false),
    resume: () => setPlaying(true),
    seek({ positionMs }: { positionMs: number }) {
      position = positionMs / 1000;
      if (audio) audio.currentTime = position;
    },
    setRepeatMode({ repeatMode }: Queue) {
      queue = { ...queue, repeatMode };
    },
    stop() {
      queue = { ...queue, tracks: [] };
      current = undefined;
      position = 0;
      setPlaying(false);
    },
    getState() {},
    clearAudioCache() {},
    getAudioEffectPreset: () => ({ preset }),
    setAudioEffectPreset(effect: { preset: string }) {
      preset = effect.preset;
      return { preset };
    },
  };
  for (const [name, method] of Object.entries(methods)) {
    phoneShell.answer(`VesaroMusicPlayer.${name}`, {
      gives(options: never) {
        if (failing.delete(name)) throw new Error(`${name} failed`);
        return method(options) ?? state();
      },
    });
  }

  Object.assign(window, { nativePlayer: player });
  return player;
}
