/*
 * Wraps one playlist in a bottom sheet and decides which view fills it: an error with a retry
 * button, a loading text, the song picker or the editing view. The editor object made in
 * SheetContent is handed to the children, so they read one copy of the playlist and send their
 * changes through it. The name field's state is held here too, which lets the cover and publish
 * buttons use a name that is still being typed.
 */
import { useState } from 'react';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import type { SavedMusicOption } from './model/pickerCandidates';
import { PlaylistActions } from './sheet/PlaylistActions';
import { PlaylistCover } from './sheet/PlaylistCover';
import { SongPicker } from './sheet/SongPicker';
import { TrackList } from './sheet/TrackList';
import { useNameField } from './sheet/useNameField';
import { UNNAMED_PLAYLIST, usePlaylistEditor } from './sheet/usePlaylistEditor';
import './PlaylistSheet.css';

export interface PlaylistSheetProps {
  playlistId: string;
  /** The songs that the picker lists under "all saved songs". */
  savedMusic: readonly SavedMusicOption[];
  reloadSavedMusic?: () => Promise<void>;
  onClose: () => void;
  /** Called for the publish button. Without it, the sheet submits the playlist itself. */
  onOpenPublish?: () => void;
}

/** Lets the user rename, fill, play, publish and delete one of their playlists. Open while it is mounted. */
export function PlaylistSheet(props: PlaylistSheetProps) {
  return (
    <BottomSheet
      label="歌单"
      showClose
      closeLabel="关闭"
      closeIcon="✕"
      classNames={{ panel: 'bottom-sheet pls-sheet', close: 'icon-button pls-close' }}
      onClose={props.onClose}
    >
      <SheetContent key={props.playlistId} {...props} />
    </BottomSheet>
  );
}

/**
 * Mounted with the playlist id as its key, so a different id starts with fresh state instead of
 * keeping the picker open or showing the previous playlist's cached copy.
 */
function SheetContent({
  playlistId,
  savedMusic,
  reloadSavedMusic,
  onClose,
  onOpenPublish,
}: PlaylistSheetProps) {
  // The close callback doubles as the deletion callback: the editor calls it when this id is
  // announced as deleted, whether from here or after a 404.
  const editor = usePlaylistEditor(playlistId, onClose);
  // Runs ahead of the early returns, so the draft and its pending save outlive the moments when
  // the picker replaces the input.
  const { inputProps, conflict } = useNameField(playlistId, editor);
  const [isPicking, setPicking] = useState(false);
  const { playlist, error } = editor;

  // A failed deletion takes over the view even though the playlist is loaded. A failed load gets
  // here just when there is no copy to show.
  if (error) {
    return (
      <div className="pls-state" role="alert">
        <p>{error}</p>
        <button type="button" className="button button--small" onClick={editor.retry}>
          重试
        </button>
      </div>
    );
  }
  if (!playlist) return <p className="pls-state">加载中...</p>;
  if (isPicking) {
    return (
      <SongPicker
        playlistId={playlistId}
        editor={editor}
        savedMusic={savedMusic}
        reloadSavedMusic={reloadSavedMusic}
        onClose={() => setPicking(false)}
      />
    );
  }
  return (
    <>
      <PlaylistActions
        playlist={playlist}
        editor={editor}
        typedName={inputProps.value}
        onOpenPublish={onOpenPublish}
      />
      <div className="pls-body">
        <PlaylistCover playlist={playlist} />
        <input className="pls-name" aria-label="歌单名称" placeholder={UNNAMED_PLAYLIST} {...inputProps} />
        <TrackList playlist={playlist} editor={editor} onAdd={() => setPicking(true)} />
      </div>
      {conflict && <ConflictDialog {...conflict} />}
    </>
  );
}
