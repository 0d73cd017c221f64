import { type ChangeEvent, type KeyboardEvent, useRef, useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useDebouncedSave } from '@/lib/react/useDebouncedSave';
import { useLatest } from '@/lib/react/useLatest';
import { userSignal } from '@/lib/state/userStore';
import { errorText } from '@/services/api/errorText';
import { isRefusal } from '@/services/api/failures';
import { useKeptEdit } from '@/state/keptState';
import { type PlaylistEditor, warn } from './usePlaylistEditor';

/** The name is saved on blur, or after this delay if the field keeps the focus. */
const SAVE_DELAY_MS = 60_000;

/**
 * The props of the playlist's name input. Closing the sheet also saves the name, unless another one was saved elsewhere
 * since it was typed: then there is a `conflict` as soon as the user has finished typing.
 */
export function useNameField(playlistId: string, { playlist, refresh, rename }: PlaylistEditor) {
  const savedName = playlist?.name ?? '';
  const [draft, setDraft, forgetDraft, edit] = useKeptEdit(`playlist-name:${playlistId}`, savedName);
  const [isFocused, setFocused] = useState(false);
  const lastSent = useRef<string | null>(null);
  const isReplaced = edit.isChangedElsewhere() && playlist !== null && savedName !== lastSent.current;
  const mustAsk = useLatest(isReplaced);
  const saver = useDebouncedSave(
    playlist?.id ?? null,
    async ({ text, replacesOther }: { text: string; replacesOther?: boolean }) => {
      if (mustAsk.current && !replacesOther) return;
      const name = text.trim();
      lastSent.current = name;
      await rename(name);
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

  const inputProps = {
    value: draft,
    onFocus() {
      setFocused(true);
      refresh();
    },
    onChange({ target }: ChangeEvent<HTMLInputElement>) {
      setDraft(target.value);
      saver.schedule({ text: target.value });
    },
    onBlur() {
      setFocused(false);
      // The draft may be from an earlier visit, so a save may not be scheduled yet.
      if (draft !== savedName) saver.schedule({ text: draft });
      void saver.flush();
    },
    onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
      if (event.key === 'Enter' && !event.nativeEvent.isComposing) event.currentTarget.blur();
    },
  };
  const conflict = isReplaced &&
    !isFocused && {
      onKeepLocal() {
        edit.markSent();
        saver.schedule({ text: draft, replacesOther: true });
        void saver.flush();
      },
      onTakeOther: () => forgetDraft(),
    };
  return { inputProps, conflict };
}
