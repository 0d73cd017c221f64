import { createStore } from 'zustand/vanilla';
import type { ParticleImage } from '@/features/particles/model/particleImage';
import { latestOnly } from '@/lib/async/latestOnly';
import { releaseUrl } from '@/lib/media/objectUrls';
import { finiteNumber } from '@/lib/values';
import { hydrateImageGroup } from '@/services/memo/groups/hydrateImageGroup';
import { listImageGroups } from '@/services/memo/groups/imageGroups';
import type { ImageGroup } from '@/services/memo/model/imageGroup';
import {
  type CameraPath,
  clampDuration,
  DEFAULT_CAMERA_KEYFRAMES,
  DURATION_S,
  endingBy,
  withKeyframeAt,
} from './model/cameraPath';
import type { Ratio } from './model/ratios';

interface TravelState {
  groups: ImageGroup[];
  group: ImageGroup | undefined;
  images: ParticleImage[];
  isLoading: boolean;
  /** Whether the groups, or the pictures of the chosen one, couldn't be loaded. */
  hasFailed: boolean;
  /** About the sound or the export. */
  message: string;
  ratio: Ratio;
  keyframes: CameraPath;
  /** In seconds, as is the playhead. */
  duration: number;
  playhead: number;
  isPlaying: boolean;
  isExporting: boolean;
  sound: { name: string; url: string; isReady: boolean } | null;
}

const INITIAL_STATE: TravelState = {
  groups: [],
  group: undefined,
  images: [],
  isLoading: true,
  hasFailed: false,
  message: '',
  ratio: '16:9',
  keyframes: DEFAULT_CAMERA_KEYFRAMES,
  duration: DURATION_S.initial,
  playhead: 0,
  isPlaying: false,
  isExporting: false,
  sound: null,
};

const LOAD_FAILED = { hasFailed: true, images: [], isLoading: false };

/** The state and the commands of one visit. The playhead moves every frame, so views subscribe to slices. */
export function createTravel() {
  const store = createStore<TravelState>(() => INITIAL_STATE);
  const { getState: get, setState: set } = store;
  const loads = latestOnly();
  let frame = 0;
  let soundProbe: HTMLAudioElement | null = null;

  async function selectGroup(group: ImageGroup): Promise<void> {
    const isNewest = loads.begin();
    set({ group, message: '', isLoading: true, hasFailed: false });
    const images = await hydrateImageGroup(group).catch(() => null);
    if (!isNewest()) return;
    if (!images) return set(LOAD_FAILED);
    const ownDuration = finiteNumber(group.metadata.duration) ?? 0;
    if (ownDuration > 0) set({ duration: clampDuration(ownDuration) });
    set({ images, playhead: 0, isLoading: false });
  }

  async function loadGroups(): Promise<void> {
    const isNewest = loads.begin();
    set({ isLoading: true, hasFailed: false });
    const groups = await listImageGroups().catch(() => null);
    if (!isNewest()) return;
    set(groups ? { groups, isLoading: groups.length > 0 } : LOAD_FAILED);
    if (groups?.[0]) await selectGroup(groups[0]);
  }

  function pause(): void {
    cancelAnimationFrame(frame);
    set({ isPlaying: false });
  }

  /** Moves the playhead in real time, from its current position to `endS`. Resolves only when it arrives there. */
  function play(endS = get().duration): Promise<void> {
    cancelAnimationFrame(frame);
    const startedAt = performance.now() - get().playhead * 1000;
    return new Promise((resolve) => {
      const advance = () => {
        const playhead = Math.min((performance.now() - startedAt) / 1000, endS);
        set({ playhead, isPlaying: playhead < endS });
        if (playhead < endS) frame = requestAnimationFrame(advance);
        else resolve();
      };
      advance();
    });
  }

  function removeSound(): void {
    if (soundProbe) soundProbe.oncanplay = soundProbe.onerror = null;
    releaseUrl(get().sound?.url);
    set({ sound: null });
  }

  return {
    store,
    selectGroup,
    play,
    pause,
    removeSound,

    /** Returns a cleanup function. */
    start(): () => void {
      void loadGroups();
      return () => {
        loads.end();
        pause();
        removeSound();
      };
    },

    retry(): Promise<void> {
      const { group } = get();
      return group ? selectGroup(group) : loadGroups();
    },

    rewind(): void {
      set({ playhead: 0 });
      if (get().isPlaying) void play();
    },

    setDuration(entered: number): void {
      const duration = clampDuration(entered);
      set({ duration, keyframes: endingBy(get().keyframes, duration) });
    },

    addKeyframe(): void {
      const { keyframes, playhead, duration } = get();
      const tenths = Math.round(playhead * 10);
      set({ keyframes: withKeyframeAt(keyframes, Math.min(tenths / 10, duration)) });
    },

    chooseSound(file: File): void {
      removeSound();
      const sound = { name: file.name, url: URL.createObjectURL(file), isReady: false };
      set({ sound, message: '' });
      soundProbe = new Audio(sound.url);
      soundProbe.oncanplay = () => set({ sound: { ...sound, isReady: true } });
      soundProbe.onerror = () => {
        removeSound();
        set({ message: '音频读取失败，请重新选择文件' });
      };
      // iOS ignores `preload` and would wait for a play.
      soundProbe.load();
    },
  };
}

export type Travel = ReturnType<typeof createTravel>;
