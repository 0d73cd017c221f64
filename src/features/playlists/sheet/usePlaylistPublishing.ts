/*
 * Checks a playlist, submits it and turns the outcome into text for the user. Success, failure and
 * an empty playlist are reported through the message, a missing cover through the tip.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { errorText } from '@/services/api/errorText';
import { type PublishedPlaylist, publishPlaylist, type UserPlaylist } from '@/services/music/playlists';

/**
 * Revision 3 with 12 songs reads 已提交第 3 版更新，含 12 首，待平台审核. A revision without a number is shown as
 * 2.
 */
const submittedText = ({ is_revision, revision_no, song_count }: PublishedPlaylist): string =>
  `${is_revision ? `已提交第 ${revision_no ?? 2} 版更新` : '已提交发布'}，含 ${song_count} 首，待平台审核`;

/** Submits a playlist for review, for pages without a publish dialog. */
export function usePlaylistPublishing(playlist: UserPlaylist, typedName: string) {
  const { t } = useTranslation('common');
  const { tip, showTip } = useTip();
  const [publishing, setPublishing] = useState(false);
  const [message, setMessage] = useState('');

  async function publish(): Promise<void> {
    // Both checks return before the publishing flag is set, so neither can leave the button
    // disabled.
    if (!playlist.songs?.length) return setMessage('空歌单不可发布');
    if (!playlist.cover_url) return showTip(t('tip.playlist_no_cover'));
    setPublishing(true);
    // The typed name is a fallback for a playlist without a saved name. An empty description is
    // sent as undefined.
    const options = { title: playlist.name || typedName, description: playlist.description || undefined };
    // The rejection is turned into text here, so the await doesn't throw and the flag is reset
    // afterwards.
    setMessage(
      await publishPlaylist(playlist.id, options).then(submittedText, (error) =>
        errorText(error, '发布失败'),
      ),
    );
    setPublishing(false);
  }

  return { publish, publishing, message, tip };
}
