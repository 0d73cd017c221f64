/*
 * Lets the user tick songs from one source, either all saved songs or another playlist, and add
 * them in one request. The candidates are worked out on each render from the source's songs minus
 * those in the editor, so they follow reloads of either side. Ticks are kept as raw ids and
 * filtered against the candidates before they are counted or sent. A refused request reloads the
 * source, which is how songs deleted elsewhere lose their ticks.
 */
import { useState } from 'react';
import { useSubmission } from '@/components/overlays/useSubmission';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { isRefusal } from '@/services/api/failures';
import { ALL_SAVED_MUSIC_SOURCE, type SavedMusicOption } from '../model/pickerCandidates';
import { TrackSummary } from './TrackSummary';
import { type PlaylistEditor, UNNAMED_PLAYLIST, warn } from './usePlaylistEditor';
import { useSongSources } from './useSongSources';

interface SongPickerProps {
  playlistId: string;
  editor: PlaylistEditor;
  savedMusic: readonly SavedMusicOption[];
  reloadSavedMusic?: () => Promise<void>;
  onClose: () => void;
}

/** Lists the songs of one source that aren't in the playlist yet. */
export function SongPicker({ playlistId, editor, savedMusic, reloadSavedMusic, onClose }: SongPickerProps) {
  const sources = useSongSources(playlistId, savedMusic, reloadSavedMusic);
  // Kept in the order of ticking, which is also the order in which the ids are sent. It may hold
  // ids that are no longer candidates.
  const [tickedIds, setTickedIds] = useState<string[]>([]);
  const [failure, setFailure] = useState('');
  const { isSubmitting, submit } = useSubmission(setFailure, (error) => {
    warn('添加歌曲失败', error);
    return '添加歌曲失败，请重试';
  });
  // A playlist song refers to its saved song by vault_item_id, so that is what is compared with a
  // candidate's id.
  const presentIds = new Set(editor.songs.map((song) => song.vault_item_id));
  const candidates = sources.songs.filter(({ id }) => !presentIds.has(id));
  const candidateIds = new Set(candidates.map(({ id }) => id));
  // If a, b and c are ticked, a has since entered the playlist and c has vanished from the source,
  // just b is left and the button counts 1.
  const selectedIds = tickedIds.filter((id) => candidateIds.has(id));
  const { shown, endRef } = useGrowingList(candidates);
  // Checks the source's songs and not the candidates, because a song that has merely been added to
  // the playlist meanwhile was not deleted.
  const isAnyDeleted = tickedIds.some((id) => !sources.songs.some((song) => song.id === id));
  // A failed addition takes precedence over a failure to load the source. The text about deleted
  // songs needs both a failure and a ticked song that is gone.
  const message = (failure && isAnyDeleted ? '有歌曲已在别处删除，已取消勾选' : failure) || sources.failure;

  const toggle = (id: string) =>
    setTickedIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));

  /** None of the songs is added if another device has deleted one. The reload unticks that. */
  async function reloadAndRethrow(error: unknown): Promise<never> {
    // Awaited before the error is passed on, so the source has been reloaded by the time the
    // failure text is chosen. Other failures, such as a lost connection, say nothing about deleted
    // songs and skip the reload.
    if (isRefusal(error)) await sources.reloadSongs();
    // Still rejects after the reload, so the submission counts as failed.
    throw error;
  }

  function add(): void {
    setFailure('');
    // Drops stale ticks before sending. Otherwise a song that vanished earlier would make an
    // unrelated failure read as a deletion.
    setTickedIds(selectedIds);
    void submit(() => editor.addSongs(selectedIds).catch(reloadAndRethrow), onClose);
  }

  const sourceChip = (id: string, name: string, count?: number) => (
    <button
      key={id}
      type="button"
      className="pls-source"
      aria-pressed={id === sources.sourceId}
      onClick={() => {
        // Ticks belong to the source they were made in, so they are cleared along with the old
        // failure. Pressing the chip of the current source clears them as well.
        sources.setSourceId(id);
        setTickedIds([]);
        setFailure('');
      }}
    >
      {name}
      {count !== undefined && <small>{count}</small>}
    </button>
  );

  return (
    <>
      <header className="pls-picker-head">
        <button type="button" onClick={onClose}>
          ← 返回
        </button>
        <h2>添加歌曲</h2>
      </header>
      <div {...mouseScroll} className="pls-sources">
        {sourceChip(ALL_SAVED_MUSIC_SOURCE, '全部已入库歌曲')}
        {sources.otherPlaylists.map(({ id, name, song_count }) =>
          sourceChip(id, name || UNNAMED_PLAYLIST, song_count),
        )}
        {sources.loadingPlaylists && <small>加载歌单...</small>}
      </div>
      {message && (
        <p className="pls-message" role="alert">
          {message}
        </p>
      )}
      <div className="pls-body">
        {candidates.length === 0 && (
          <p className="pls-state">{sources.loadingSongs ? '加载曲目中...' : '当前来源暂无可添加歌曲'}</p>
        )}
        {shown.map((song, index) => (
          <label key={song.id} className="pls-track">
            <TrackSummary index={index} song={song} />
            <input type="checkbox" checked={selectedIds.includes(song.id)} onChange={() => toggle(song.id)} />
          </label>
        ))}
        <div ref={endRef} />
      </div>
      <footer className="pls-picker-foot" data-bottom-bar>
        <button
          type="button"
          className="button button--primary button--wide"
          disabled={selectedIds.length === 0 || isSubmitting}
          onClick={add}
        >
          {isSubmitting ? '添加中...' : `加入(${selectedIds.length})`}
        </button>
      </footer>
    </>
  );
}
