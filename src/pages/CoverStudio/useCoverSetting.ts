/*
 * Saves a generated image as the cover of a playlist or song, while tracking which item is in
 * progress and whether the last try failed. setCover goes through guard, request and report, and a
 * check taken before the request decides where the outcome is reported.
 */
import { useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import type { ImageResultItem } from '@/features/generation/model/imageResults';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { notePlaylistToReopen } from '@/services/media/coverHandOff';
import { setMusicCover } from '@/services/music/musicLibrary';
import { updatePlaylist } from '@/services/music/playlists';
import { i18next } from '@/texts/setup';
import type { CoverTarget } from './model/cover';

/** Makes a saved result the cover of the target, one at a time. */
export function useCoverSetting({ type, id }: CoverTarget, isSavedSong: boolean, onSet: () => void) {
  const [settingId, setSettingId] = useState<string | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const visit = useLatestOnly();

  async function setCover({ itemId, permanentUrl }: ImageResultItem): Promise<void> {
    // settingId doubles as the lock: while it is set, further calls return without effect.
    if (!type || !id || !permanentUrl || settingId) return;
    const isMounted = visit.watch();
    setSettingId(itemId);
    setFailed(false);
    try {
      if (type === 'playlist') {
        await updatePlaylist(id, {
          cover_url: permanentUrl,
          cover_image_source_type: 'generated',
          cover_image_id: itemId,
        });
        // Runs only after the update succeeded, and even when onSet is skipped below.
        notePlaylistToReopen(id);
      } else {
        await setMusicCover(id, permanentUrl, isSavedSong, 'generated', itemId);
      }
      if (isMounted()) onSet();
    } catch (error) {
      console.warn('[cover-studio] 设置封面失败:', error);
      // State would go unseen once the page is gone, so the failure then becomes a passing tip.
      if (isMounted()) setFailed(true);
      else showPassingTip(i18next.t('cover_fail', { ns: 'developImage' }));
    } finally {
      setSettingId(null);
    }
  }

  return { settingId, hasFailed, setCover };
}
