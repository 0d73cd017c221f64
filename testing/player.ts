import { expect, onTestFinished } from 'vitest';
import { createStore } from 'zustand/vanilla';
import { getAuthUid } from '@/platform/storedSession';
import { createPlayer } from '@/player/core/createPlayer';
import type { EngineFactory } from '@/player/engine/engine';
import { createWebEngine } from '@/player/engine/webEngine';
import { INITIAL_CLOCK, INITIAL_PLAYER_STATE } from '@/player/model/playerState';
import type { Track } from '@/player/model/track';
import { fetchChartPlacement } from '@/services/music/musicCharts';
import { normalizeTrack } from '@/services/music/tracks/normalizeTrack';
import { trackFromChartItem } from '@/services/music/tracks/songRows';
import { FakeAudio } from './fakeAudio';
import { world } from './world';

/** A song that the server doesn't know, so the player requests no new URL for it. */
export const song = (id: string, fields: Partial<Track> = {}): Track =>
  normalizeTrack({ id, title: id, audioUrl: `https://audio.invalid/${id}`, durationMs: 120_000, ...fields });

export const queueOf = (id: string, ...tracks: Track[]) => ({ id, name: id, tracks });

export async function librarySongs(): Promise<[Track, Track, ...Track[]]> {
  const chart = await fetchChartPlacement('music', 'overall_tracks');
  return chart!.items.map(trackFromChartItem) as [Track, Track];
}

export const callsTo = async (pathPart: string) =>
  (await world.calls()).filter(({ method, path }) => method !== 'OPTIONS' && path.includes(pathPart));

/**
 * Opens the signed-in account's player without rendering it, by default with a fake audio element. Closed
 * after the test.
 */
export function openPlayer({
  heldBack = false,
  engine,
}: {
  heldBack?: boolean;
  engine?: EngineFactory;
} = {}) {
  const audio = new FakeAudio();
  const stores = { state: createStore(() => INITIAL_PLAYER_STATE), clock: createStore(() => INITIAL_CLOCK) };
  const { commands, ...lifecycle } = createPlayer(
    { stores, userId: getAuthUid(), heldBack },
    engine ?? ((host) => createWebEngine(host, audio as unknown as HTMLAudioElement)),
  );
  onTestFinished(lifecycle.dispose);

  const state = stores.state.getState;
  const queue = (idOrKind: string) => state().queues.find(({ id, kind }) => [id, kind].includes(idOrKind));
  return {
    ...commands,
    ...lifecycle,
    audio,
    state,
    clock: stores.clock.getState,
    queue,
    titles: (idOrKind: string) => queue(idOrKind)?.tracks.map(({ title }) => title),
    preselected: () => expect.poll(() => state().activeQueueId).toBe('__hot_30__'),
  };
}
