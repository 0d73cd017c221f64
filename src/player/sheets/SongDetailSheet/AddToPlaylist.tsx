/*
 * Adds one song to a playlist that the user picks. A press on the button fetches the playlists,
 * and their arrival opens the picker; choosing a row sends the song, refreshes that playlist's
 * queue in the player and closes the picker. Results appear as a toast, in the picker while it is
 * open and in the card otherwise.
 */
import { useState } from 'react';
import { Dialog } from '@/components/overlays/Dialog';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useToast } from '@/lib/react/useToast';
import { errorText } from '@/services/api/errorText';
import { addSongsToPlaylist, listMyPlaylists, type UserPlaylist } from '@/services/music/playlists';
import { useMusicPlayerControls } from '@/state/playerControls';

const TOAST_MS = 2000;
const FAILURE_TOAST_MS = 2500;

/**
 * Recognises a song that is already in the playlist by the error's text, in English or Chinese: a
 * message containing "已存在" becomes "歌曲已在歌单中". Other messages are shown as they are.
 */
function failureMessage(error: unknown): string {
  const message = errorText(error, '添加失败');
  return /duplicate|已存在/.test(message) ? '歌曲已在歌单中' : message;
}

/** The dock's button, with the playlist picker and the toast for its results. */
export function AddToPlaylist({ songId }: { songId: string }) {
  const { refreshPlaylistQueue } = useMusicPlayerControls();
  const { toast, show } = useToast(TOAST_MS);
  // Null means that the picker is closed. An empty array opens it with the hint to create a
  // playlist first.
  const [playlists, setPlaylists] = useState<UserPlaylist[] | null>(null);
  // While a request runs, its row and the button that opens the picker are disabled.
  const [pendingId, setPendingId] = useState<string | null>(null);
  const visit = useLatestOnly();
  const closePicker = () => setPlaylists(null);

  async function add({ id, name }: UserPlaylist): Promise<void> {
    // Must be taken before the first await, because the failure branch uses it to choose between
    // the toast here and a tip that doesn't depend on this component.
    const isOpen = visit.watch();
    setPendingId(id);
    try {
      await addSongsToPlaylist(id, [songId]);
      // Runs only after the song was added, and isn't awaited, so the confirmation doesn't wait
      // for the queue.
      void refreshPlaylistQueue(id);
      closePicker();
      show(`已加入「${name}」`);
    } catch (error) {
      const message = failureMessage(error);
      if (isOpen()) show(message, FAILURE_TOAST_MS);
      else showPassingTip(message);
    } finally {
      // Runs after a failure too; otherwise the row and the button would stay disabled.
      setPendingId(null);
    }
  }

  // The picker would cover a toast in the card, so the picker shows it while it is open.
  const toastLine = toast && (
    <p key={toast.id} className="sd-toast" role="status">
      {toast.message}
    </p>
  );

  return (
    <>
      <button
        type="button"
        className="music-sheet-button"
        disabled={pendingId !== null}
        onClick={() => listMyPlaylists().then(setPlaylists, () => show('加载歌单失败'))}
      >
        加入歌单
      </button>
      {playlists ? (
        <Dialog
          title="选择歌单"
          showClose={false}
          onClose={closePicker}
          classNames={{ overlay: 'sd-pl-overlay sd-theme', panel: 'dialog-panel sd-pl-picker' }}
          panelProps={{ 'data-bottom-bar': true }}
        >
          <div className="sd-pl-list">
            {playlists.length === 0 && <p className="sd-pl-empty">暂无歌单，请先创建</p>}
            {playlists.map((playlist) => (
              <button
                key={playlist.id}
                type="button"
                className="sd-pl-row"
                disabled={playlist.id === pendingId}
                onClick={() => add(playlist)}
              >
                <span>{playlist.name}</span>
                <small>{playlist.song_count} 首</small>
              </button>
            ))}
          </div>
          <button type="button" className="music-sheet-button sd-cancel" onClick={closePicker}>
            取消
          </button>
          {toastLine}
        </Dialog>
      ) : (
        toastLine
      )}
    </>
  );
}
