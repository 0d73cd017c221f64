import { type ChangeEvent, type KeyboardEvent, useRef } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useDebouncedSave } from '@/lib/react/useDebouncedSave';
import { userSignal } from '@/lib/state/userStore';
import { errorText } from '@/services/api/errorText';
import { isRefusal } from '@/services/api/failures';
import { useKeptEdit } from '@/state/keptState';
import { type PlaylistEditor, warn } from './usePlaylistEditor';

/** The name is saved on blur, or after this delay if the field keeps the focus. */
const SAVE_DELAY_MS = 60_000;

/** The props of the playlist's name input. Closing the sheet also saves the name. */
export function useNameField(playlistId: string, { playlist, rename }: PlaylistEditor) {
  const savedName = playlist?.name ?? '';
  const [draft, setDraft, forgetDraft] = useKeptEdit(`playlist-name:${playlistId}`, savedName);
  const lastSaved = useRef<string | null>(null);
  const saver = useDebouncedSave(
    playlist?.id ?? null,
    async (text: string) => {
      const name = text.trim();
      if (name !== (lastSaved.current ?? savedName)) {
        await rename(name);
        lastSaved.current = name;
      }
      forgetDraft(text);
    },
    SAVE_DELAY_MS,
    () => ({
      isFinal: isRefusal,
      signal: userSignal(),
      onError(error) {
        warn('保存名称失败', error);
        // After any other failure, the name is saved again later.
        if (isRefusal(error)) showPassingTip(errorText(error, '保存名称失败'));
      },
    }),
  );

  return {
    value: draft,
    onChange({ target }: ChangeEvent<HTMLInputElement>) {
      setDraft(target.value);
      saver.schedule(target.value);
    },
    onBlur() {
      // The draft may be from an earlier visit, so a save may not be scheduled yet.
      if (draft !== savedName) saver.schedule(draft);
      void saver.flush();
    },
    onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
      if (event.key === 'Enter' && !event.nativeEvent.isComposing) event.currentTarget.blur();
    },
  };
}
