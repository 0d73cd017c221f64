import { moveItem } from '@/lib/moveItem';
import type { EnvelopePoint } from '@/services/music/model/gain';
import { applyEnvelopeBrush, strokePoints } from '../model/envelope';
import { audioOf, NEUTRAL_SOUND, NO_AUDIO, type StemTrack, settingsOf, timelineShare } from '../model/track';
import type { MixerSession } from './session';
import { selectedTrackOf } from './state';

const UNDO_LIMIT = 5;

export function createTrackEdits({ get, set }: Pick<MixerSession, 'get' | 'set'>) {
  let isStrokeNew = false;

  function pushUndoSnapshot(): void {
    const { tracks, undoStack } = get();
    if (tracks.length > 0) set({ undoStack: [...undoStack, tracks.map(settingsOf)].slice(-UNDO_LIMIT) });
  }

  function updateTrack(id: string, patch: Partial<StemTrack>, { undo = true } = {}): void {
    if (undo) pushUndoSnapshot();
    set({ tracks: get().tracks.map((track) => (track.id === id ? { ...track, ...patch } : track)) });
  }

  return {
    pushUndoSnapshot,
    updateTrack,

    /** Starts a change by slider. Only its first real change adds an undo step, not each value in between. */
    beginStroke(): void {
      isStrokeNew = true;
    },
    slide(track: StemTrack, patch: Partial<StemTrack>): void {
      const isChange = Object.entries(patch).some(([key, value]) => track[key as keyof StemTrack] !== value);
      if (!isChange) return;
      updateTrack(track.id, patch, { undo: isStrokeNew });
      isStrokeNew = false;
    },

    resetTrack: (id: string) => updateTrack(id, NEUTRAL_SOUND),
    selectTrack: (selectedTrackId: string) => set({ selectedTrackId }),

    handleUndo(): void {
      const { tracks, undoStack } = get();
      const restored = undoStack.at(-1)?.map((settings) => ({
        ...settings,
        ...audioOf(tracks.find(({ id }) => id === settings.id) ?? NO_AUDIO),
      }));
      if (restored) set({ tracks: restored, undoStack: undoStack.slice(0, -1) });
    },

    /** Moves a track to the position of another one. */
    moveTrack(id: string, targetId: string): void {
      const { tracks } = get();
      const from = tracks.findIndex((track) => track.id === id);
      const to = tracks.findIndex((track) => track.id === targetId);
      if (from < 0 || to < 0) return;
      set({ tracks: moveItem(tracks, from, to) });
    },

    /** Moves the brush over the selected track; `t` is a position on the timeline. */
    paintEnvelope(from: EnvelopePoint, to: EnvelopePoint): void {
      const { tracks, editSpan } = get();
      const track = selectedTrackOf(get());
      if (!track?.included) return;
      const share = timelineShare(track, tracks);
      const points = strokePoints({ ...from, t: from.t / share }, { ...to, t: to.t / share });
      const volumeEnvelope = points
        .filter(({ t }) => t <= 1)
        .reduce((envelope, point) => applyEnvelopeBrush(envelope, point, editSpan), track.volumeEnvelope);
      if (volumeEnvelope !== track.volumeEnvelope) {
        updateTrack(track.id, { volumeEnvelope }, { undo: false });
      }
    },
  };
}

export type TrackEdits = ReturnType<typeof createTrackEdits>;
