/*
 * Renders the action buttons of the editing view together with the cover chooser and the deletion
 * dialog they open. Cover changes and deletion go to the shared editor, while publishing goes
 * either to the caller's handler or to the publishing hook. Local state covers just which overlay
 * is open; the progress of a deletion comes from the editor and that of a submission from the
 * hook.
 */
import { useState } from 'react';
import { useOpenCoverStudio } from '@/components/media/useCoverStudio';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { preparePlaylistCover } from '@/services/media/coverHandOff';
import type { UserPlaylist } from '@/services/music/playlists';
import { CoverChooser } from './CoverChooser';
import { type PlaylistEditor, UNNAMED_PLAYLIST } from './usePlaylistEditor';
import { usePlaylistPublishing } from './usePlaylistPublishing';

/**
 * In these states the publish button offers an update instead of a first publication.
 */
const PUBLISHED_STATES = ['approved', 'pending_update'];

interface PlaylistActionsProps {
  playlist: UserPlaylist;
  editor: PlaylistEditor;
  /**
   * The text now in the name input, which may not be saved yet. The cover studio gets it in
   * preference to the saved name, while publishing prefers the saved one.
   */
  typedName: string;
  /**
   * When given, it replaces the direct submission, and the button then stays enabled for an empty
   * playlist too.
   */
  onOpenPublish?: () => void;
}

/**
 * The buttons for cover, publishing and deletion. The playlist of liked songs can't be published or deleted.
 */
export function PlaylistActions({ playlist, editor, typedName, onOpenPublish }: PlaylistActionsProps) {
  const openCoverStudio = useOpenCoverStudio();
  // The hook is called even if the caller brings its own publish handler, since hooks can't be
  // conditional; its message and tip then stay unused.
  const { publish, publishing, message, tip } = usePlaylistPublishing(playlist, typedName);
  const [isChoosingCover, setChoosingCover] = useState(false);
  const [isConfirming, setConfirming] = useState(false);
  // A missing status becomes an empty string, which is not in the list, so a playlist that was
  // never submitted gets the label for a first publication.
  const publishLabel = PUBLISHED_STATES.includes(playlist.published_status ?? '') ? '提交更新' : '发布歌单';

  // Closes the dialog before the request starts, so progress shows on the delete button. A failure
  // ends up in the editor's error, which the sheet displays in place of these buttons.
  function remove(): void {
    setConfirming(false);
    void editor.remove();
  }

  return (
    <>
      <div className="pls-actions">
        <button
          type="button"
          className="button button--small pls-gold"
          onClick={() => setChoosingCover(true)}
        >
          {playlist.cover_url ? '更换封面' : '创作封面'}
        </button>
        {playlist.kind !== 'liked' && (
          <>
            <button
              type="button"
              className="button button--small pls-gold"
              disabled={publishing || (!onOpenPublish && editor.songs.length === 0)}
              onClick={onOpenPublish ?? publish}
            >
              {publishing ? '提交中...' : publishLabel}
            </button>
            <button
              type="button"
              className="button button--small pls-delete"
              aria-label="删除歌单"
              disabled={editor.isDeleting}
              onClick={() => setConfirming(true)}
            >
              {editor.isDeleting ? '删除中...' : '删除'}
            </button>
          </>
        )}
      </div>
      {message && (
        <p className="pls-message" role="status">
          {message}
        </p>
      )}

      {isChoosingCover && (
        <CoverChooser
          onCreate={() =>
            openCoverStudio(preparePlaylistCover(playlist.id, typedName || playlist.name || ''))
          }
          onPick={editor.setCover}
          onClose={() => setChoosingCover(false)}
        />
      )}
      <ConfirmDialog
        open={isConfirming}
        danger
        title="确认删除"
        message={`确定要删除歌单「${playlist.name || UNNAMED_PLAYLIST}」吗？删除后将无法恢复。`}
        warning="此操作不可逆，请谨慎确认"
        confirmLabel="确认删除"
        cancelLabel="取消"
        onConfirm={remove}
        onCancel={() => setConfirming(false)}
      />
      {tip}
    </>
  );
}
