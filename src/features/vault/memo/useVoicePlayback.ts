import { useEffect, useRef, useState } from 'react';
import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { backfill } from '@/services/memo/model/syncRules';
import { getVoiceBlob, getVoicePlaybackUrl } from '@/services/memo/voiceCache';
import { getVaultAudioUrl } from '@/services/vault/vaultAudio';
import { getVaultItemMetadata } from '@/services/vault/vaultItems';

export type VoiceStatus = 'paused' | 'resolving' | 'playing' | 'loadFailed' | 'playFailed';

/**
 * Looks for the recording on the device, then in the vault, then at the remote URL of old entries;
 * empty if there is none.
 */
async function resolveVoiceUrl(entry: DiaryEntry): Promise<string> {
  const { id, storageKey } = entry;
  for (const key of new Set([id, storageKey || id])) {
    const record = await getVoiceBlob(key);
    if (record) return URL.createObjectURL(record.blob);
  }
  const metadata = entry.isPartial && (await getVaultItemMetadata(id).catch(() => null));
  const { audioAssetId, audioUrl, mimeType, durationMs } = (metadata && backfill(entry, metadata)) || entry;
  if (audioAssetId) {
    try {
      return await getVaultAudioUrl(audioAssetId);
    } catch (error) {
      console.warn('[CreativeVault] load voice asset failed:', error);
    }
  }
  return audioUrl ? getVoicePlaybackUrl(id, audioUrl, { mimeType, durationMs }) : '';
}

/**
 * Plays a memo's recording, independently of the music player. Nothing is loaded before the first `toggle`.
 */
export function useVoicePlayback(entry: DiaryEntry) {
  const [status, setStatus] = useState<VoiceStatus>('paused');
  const [positionMs, setPositionMs] = useState(0);
  const element = useRef<HTMLAudioElement | null>(null);
  const resolutions = useLatestOnly();

  useEffect(
    () => () => {
      element.current?.pause();
      releaseUrl(element.current?.src);
      element.current = null;
    },
    [],
  );

  function createElement(): HTMLAudioElement {
    const audio = Object.assign(new Audio(), { preload: 'metadata', crossOrigin: 'anonymous' });
    audio.onplay = () => takeAudioFocus(audio);
    audio.ontimeupdate = () => setPositionMs(audio.currentTime * 1000);
    // Also fires at the end, and when the system interrupts the playback.
    audio.onpause = () => setStatus((old) => (old === 'playing' ? 'paused' : old));
    audio.onerror = () => setStatus('playFailed');
    return audio;
  }

  async function toggle(): Promise<void> {
    element.current ??= createElement();
    const audio = element.current;
    if (status === 'playing') return audio.pause();

    if (!audio.src) {
      setStatus('resolving');
      allowLaterPlay(audio);
      const isCurrent = resolutions.begin();
      const url = await resolveVoiceUrl(entry);
      if (!isCurrent()) return releaseUrl(url);
      if (!url) return setStatus('loadFailed');
      audio.src = url;
    } else if (audio.error) {
      audio.load();
    }
    setStatus('playing');
    await audio.play().catch((error: DOMException) => {
      // Pausing before the playback has started rejects with an `AbortError`, which isn't a failure.
      if (error.name !== 'AbortError') setStatus('playFailed');
    });
  }

  return { status, positionMs, toggle };
}
