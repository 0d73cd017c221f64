import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { finiteNumber } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { updateProfileWorkDescription } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';
import { useKeptState } from '@/state/keptState';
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
  draft: string;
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
  const [isSaving, setSaving] = useState(false);

  const held = editor?.track ?? commented;
  const track = held && !isSameTrack(held, shown) ? held : shown;
  const workId = track?.profileWorkId ?? '';
  const { text, editCount } = saved[workId] ?? {
    text: track?.description?.trim() ?? '',
    editCount: track?.introEditCount ?? 0,
  };

  // Closing the full screen closes the editor, but keeps the typed text.
  const [typed, keepTyped, forgetTyped] = useKeptState(`work-intro:${workId}`, text);

  async function saveWorkIntro(): Promise<void> {
    if (!editor || isSaving) return;
    // When the answer arrives, the next song may already be shown, with an editor of its own.
    const settle = (next: Editor | null) => setEditor((open) => (open?.workId === workId ? next : open));
    setSaving(true);
    settle({ ...editor, error: undefined });
    try {
      const { description, metadata } = await updateProfileWorkDescription(workId, editor.draft.trim());
      const count = finiteNumber(metadata?.work_intro_edit_count) ?? editCount;
      const intro = { text: description ?? '', editCount: Math.max(0, Math.trunc(count)) };
      setSaved((intros) => ({ ...intros, [workId]: intro }));
      forgetTyped();
      settle(null);
    } catch (error) {
      console.warn('[musicPlayerIntro] save failed:', error);
      settle({ ...editor, error: errorText(error, t('player.work_intro_save_failed')) });
    } finally {
      setSaving(false);
    }
  }

  return {
    /** The song that the comments page is about. */
    track,
    text,
    editCount,
    editor,
    isSaving,
    isEditable: Boolean(workId && profile && track?.ownerId === profile.id),
    edit: () => track && setEditor({ track, workId, draft: typed }),
    setDraft(text: string): void {
      const draft = text.slice(0, MAX_INTRO_LENGTH);
      setEditor((open) => open && { ...open, draft });
      keepTyped(draft);
    },
    cancel(): void {
      forgetTyped();
      setEditor(null);
    },
    saveWorkIntro,
  };
}
