import { watchStore } from '@/lib/state/watchStore';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransitionType } from '@/services/mv/model/timeline/transitions';
import { editorText } from '../editorApi';
import { applyTransition, openTool, splitSelectedClip } from '../model/clipEdits';
import { sourceLength } from '../model/clips';
import { addCue, cueAt, deleteSelectedCue } from '../model/cueEdits';
import type { Cut } from '../model/cuts';
import type { MvEditorProject } from '../model/editorProject';
import { type EditorTool, type EditorView, selectedCueOf, selectedCutOf } from '../model/editorState';
import { startAutosave } from './autosave';
import { createClipTasks } from './clipTasks';
import { createEditorStore, newEditorId } from './editorStore';
import { createPlayback } from './playback';
import { startPreviewLookups } from './previewCopies';

/**
 * Selecting a clip moves the playhead this far into it, so that its own frame is shown and not that of the
 * cut.
 */
const CLIP_ENTRY_SECONDS = 0.1;

/**
 * The store, the playback clock, and the commands that need both. All other edits are `apply(operation, …)`.
 */
export function createEditor(project: MvEditorProject, view?: EditorView) {
  const store = createEditorStore(project);
  const playback = createPlayback(store);
  const tasks = createClipTasks(store);
  const { playheadRef, seekTo } = playback;
  if (view) {
    store.set(view);
    seekTo(view.playhead);
  }

  /** Between two lines, the picture shows none, so it goes to the one that the panel edits. */
  function showSelectedCue(): void {
    const cue = selectedCueOf(store.get());
    if (cue && !cueAt([cue], playheadRef.current)) seekTo(cue.start);
  }

  /** Once the playhead rests, the panel edits the line that the picture shows there. */
  const startFollowingCues = (): (() => void) =>
    watchStore(
      store.api,
      ({ playing, scrubbing }) => [playing || scrubbing],
      (state) => {
        if (state.tool !== 'subtitle' || state.playing || state.scrubbing) return;
        store.set(openTool(state, 'subtitle', playheadRef.current));
      },
    );

  return {
    ...store,
    project,
    playback,
    exportMv: tasks.exportMv,

    /** Returns a cleanup function. */
    start(): () => void {
      const cleanups = [
        startAutosave(store),
        tasks.start(),
        startPreviewLookups(store),
        playback.start(),
        startFollowingCues(),
      ];
      return () => {
        for (const cleanup of cleanups) cleanup();
      };
    },

    openTool(tool: EditorTool | null): void {
      store.apply(openTool, tool, playheadRef.current);
      if (tool === 'subtitle') showSelectedCue();
    },

    selectClip(clip: MvTimelineClip): void {
      store.set({ selectedClipId: clip.clip_id, tool: 'edit' });
      seekTo(clip.start + Math.min(CLIP_ENTRY_SECONDS, sourceLength(clip) / 2));
    },

    selectCut(cut: Cut): void {
      store.set({ selectedCutKey: cut.key, tool: 'transition' });
      seekTo(cut.to.start);
    },

    selectCue(cue: MvSubtitle): void {
      store.set({ selectedCueId: cue.id, tool: 'subtitle' });
      seekTo(cue.start);
    },

    splitSelectedClip: () => store.apply(splitSelectedClip, playheadRef.current, newEditorId()),

    applyTransition(type: MvTransitionType, seconds: number): void {
      store.apply(applyTransition, type, seconds, newEditorId());
      const cut = selectedCutOf(store.get());
      if (cut) seekTo(cut.to.start);
    },

    addCue(): void {
      store.apply(addCue, playheadRef.current, newEditorId(), editorText('new_subtitle_text'));
      seekTo(selectedCueOf(store.get())!.start);
    },

    deleteSelectedCue(): void {
      store.apply(deleteSelectedCue);
      showSelectedCue();
    },
  };
}

export type Editor = ReturnType<typeof createEditor>;
