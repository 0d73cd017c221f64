import { type ChangeEvent, type KeyboardEvent, useRef, useState } from 'react';
import { type PlaylistEditor, warn } from './usePlaylistEditor';

/** The props of the playlist's name input, which saves when it is left. */
export function useNameField({ playlist, rename }: PlaylistEditor) {
  const [draft, setDraft] = useState<string | null>(null);
  const lastSaved = useRef<string | null>(null);
  const isSaving = useRef(false);
  const value = draft ?? playlist?.name ?? '';

  async function save(): Promise<void> {
    const name = value.trim();
    if (isSaving.current || name === (lastSaved.current ?? playlist?.name ?? '')) return;
    isSaving.current = true;
    try {
      await rename(name);
      lastSaved.current = name;
    } catch (error) {
      warn('保存名称失败', error);
    }
    isSaving.current = false;
  }

  return {
    value,
    onChange: (event: ChangeEvent<HTMLInputElement>) => setDraft(event.target.value),
    onBlur: save,
    onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
      if (event.key === 'Enter' && !event.nativeEvent.isComposing) event.currentTarget.blur();
    },
  };
}
