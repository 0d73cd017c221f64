/*
 * Holds the latest capability snapshot and notifies subscribers when it is replaced. A repeated
 * poll and a server-sent event stream both deliver through `emit`, which also restarts the
 * snapshot's lifetime. A failed poll leaves the snapshot alone until that lifetime is over, then
 * publishes an unknown one.
 */
import { readServerSentEvents } from '@/lib/async/serverSentEvents';
import { onWake } from '@/lib/dom/wakeEvents';
import { parseJson } from '@/lib/values';
import { bffFetch } from '@/services/api/bffFetch';
import { errorText } from '@/services/api/errorText';
import { replyBody } from '@/services/api/replies';
import {
  type MusicCapabilitySnapshot,
  normalizeCapabilities,
  unknownCapabilities,
} from '../model/capabilities';

const CAPABILITIES_PATH = '/api/role/music/jobs/capabilities';
const REFRESH_INTERVAL_MS = 5000;
/** Two intervals, so that a single missed poll doesn't switch every tool off. */
const SNAPSHOT_LIFETIME_MS = 10_000;

/** The health of the music tools. Polling starts with the first subscriber, and then never stops. */
export class MusicCapabilityStore {
  snapshot = unknownCapabilities();
  readonly listeners = new Set<() => void>();
  started = false;
  refreshTimer: ReturnType<typeof setInterval> | null = null;
  streamAbort: AbortController | null = null;
  /**
   * Zero counts as expired, so a first poll that fails publishes its reason at once.
   */
  expiresAt = 0;

  /**
   * An arrow property, like `subscribe`, so that it works when passed without its object. It
   * returns the same reference until the next `emit`, which `useSyncExternalStore` needs to avoid
   * endless renders.
   */
  getSnapshot = (): MusicCapabilitySnapshot => this.snapshot;

  subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    this.start();
    return () => void this.listeners.delete(listener);
  };

  emit(snapshot: MusicCapabilitySnapshot): void {
    this.snapshot = snapshot;
    // Unknown snapshots get a lifetime too, so repeated failures notify the listeners once per
    // lifetime rather than at each poll.
    this.expiresAt = Date.now() + SNAPSHOT_LIFETIME_MS;
    for (const listener of this.listeners) listener();
  }

  async refresh(): Promise<MusicCapabilitySnapshot> {
    let reason: string | undefined;
    const response = await bffFetch(CAPABILITIES_PATH).catch((error) => {
      reason = errorText(error, '') || undefined;
      return null;
    });
    const body = response?.ok ? await replyBody(response) : null;
    if (body?.ok) {
      this.emit(normalizeCapabilities(body));
      return this.snapshot;
    }
    // After a success at 0 ms, a failure at 5000 keeps the snapshot and one at 10 000 replaces it.
    // The caller gets an error either way.
    if (Date.now() >= this.expiresAt) this.emit(unknownCapabilities(reason));
    throw new Error('capability request failed');
  }

  async stream(): Promise<void> {
    // The controller doubles as the mark of an open stream. It is cleared when the stream ends, so
    // a later call can open another.
    if (this.streamAbort) return;
    this.streamAbort = new AbortController();
    try {
      const response = await bffFetch(`${CAPABILITIES_PATH}/stream`, {
        headers: { Accept: 'text/event-stream' },
        signal: this.streamAbort.signal,
      });
      if (!response.ok || !response.body) return;
      await readServerSentEvents(response.body, (data) => {
        const event = parseJson(data);
        if (event !== undefined) this.emit(normalizeCapabilities(event));
      });
    } catch {
      // The stream only makes updates arrive sooner; polling continues without it.
    } finally {
      this.streamAbort = null;
    }
  }

  start(): void {
    // Later subscribers must not add a second interval or more wake listeners.
    if (this.started) return;
    this.started = true;
    const refreshQuietly = () => void this.refresh().catch(() => {});
    onWake(['online', 'focus', 'visible'], refreshQuietly);
    this.refreshTimer = setInterval(refreshQuietly, REFRESH_INTERVAL_MS);
    refreshQuietly();
    void this.stream();
  }
}
