import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { finiteNumber } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import {
  onWorkChange,
  type ProfileWork,
  readStoredWork,
  updateProfileWorkDescription,
} from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';
import { useKeptEdit } from '@/state/keptState';
import { isSameTrack } from '../../model/identity';
import type { Track } from '../../model/track';

export const MAX_INTRO_LENGTH = 160;

export type WorkIntroState = ReturnType<typeof useWorkIntro>;

interface Intro {
  text: string;
  editCount: number;
}

interface Editor {
  track: Track;
  workId: string;
  error?: string;
}

/**
 * The author's introduction of a song, and its editor. A text that was saved here wins over the track's
 * copy. While the introduction is edited or the song is commented on (`commented`), the next song
 * doesn't replace it.
 */
export function useWorkIntro(shown: Track | null, commented: Track | null) {
  const { t } = useTranslation('common');
  const { profile } = useAuth();
  const [saved, setSaved] = useState<Record<string, Intro>>({});
  const [editor, setEditor] = useState<Editor | null>(null);

  const held = editor?.track ?? commented;
  const track = held && !isSameTrack(held, shown) ? held : shown;
  const workId = track?.profileWorkId ?? '';
  const { text, editCount } = saved[workId] ?? {
    text: track?.description?.trim() ?? '',
    editCount: track?.introEditCount ?? 0,
  };

  const [draft, setDraft, forgetDraft, edit] = useKeptEdit(`work-intro:${workId}`, text);

  const refreshes = useLatestOnly(workId);

  function takeWork({ id, description, metadata }: ProfileWork): string {
    refreshes.end();
    const count = finiteNumber(metadata?.work_intro_edit_count) ?? (id === workId ? editCount : 0);
    const intro = { text: description ?? '', editCount: Math.max(0, Math.trunc(count)) };
    setSaved((intros) => ({ ...intros, [id]: intro }));
    return intro.text;
  }
  const latestTake = useLatest(takeWork);
  useEffect(() => onWorkChange((work) => void latestTake.current(work)), [latestTake]);

  async function save(): Promise<void> {
    if (!editor) return;
    // When the answer arrives, the next song may already be shown, with an editor of its own.
    const settle = (next: Editor | null) => setEditor((open) => (open?.workId === workId ? next : open));
    settle({ ...editor, error: undefined });
    try {
      await updateProfileWorkDescription(workId, draft.trim());
      forgetDraft(draft);
      settle(null);
    } catch (error) {
      console.warn('[musicPlayerIntro] save failed:', error);
      settle({ ...editor, error: errorText(error, t('player.work_intro_save_failed')) });
    }
  }

  const [saveWorkIntro, conflictQuestion, isSaving] = useConflictQuestion(
    { text: { ...edit, label: t('player.work_intro') } },
    save,
    async (isOpen) => {
      const work = await readStoredWork(workId);
      return { text: isOpen() ? takeWork(work) : (work.description ?? '') };
    },
  );

  return {
    /** The song that the comments page is about. */
    track,
    text,
    editCount,
    editor,
    draft,
    isSaving,
    isEditable: Boolean(workId && profile && track?.ownerId === profile.id),
    /** A list may hold the track as it was before its author's last edit, which would pass for another device's. */
    refresh(): void {
      const isNewest = refreshes.begin();
      readStoredWork(workId).then(
        (work) => isNewest() && takeWork(work),
        () => {},
      );
    },
    edit: () => track && setEditor({ track, workId }),
    setDraft,
    cancel(): void {
      forgetDraft();
      setEditor(null);
    },
    saveWorkIntro,
    conflictQuestion,
  };
}
