import { useState } from 'react';
import { Menu, type MenuItem } from '@/components/controls/Menu/Menu';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { MoreIcon } from '../icons';
import { useSongDownload } from '../useSongDownload';
import { RenameSongDialog } from './RenameSongDialog';
import type { VaultSong } from './song';

function deletionMessage({ published, isFromLibrary }: VaultSong): string {
  if (published) return '歌曲会从仓库删除，但已发布的作品仍然公开。想撤下它，请到个人主页管理作品。';
  return isFromLibrary ? '歌曲只会从你的仓库移除，确定继续吗？' : '删除后将无法恢复，确定继续吗？';
}

/**
 * The card sends no requests itself: the caller does that in these functions and passes the new state back.
 */
export interface SongActions {
  saving?: boolean;
  deleting?: boolean;
  downloadAccess?: 'allowed' | 'hidden';
  onSave?: () => void;
  /** Called after the user has confirmed. */
  onDelete?: () => void;
  onOpenPublish?: () => void;
  /** If it rejects, the rename dialog shows the error. */
  onRename?: (title: string) => Promise<unknown>;
}

export function SongMenu({ song, actions }: { song: VaultSong; actions: SongActions }) {
  const { title, audioUrl, isSaved, published, isFromLibrary } = song;
  const { saving, deleting, downloadAccess = 'allowed', onSave, onDelete, onOpenPublish, onRename } = actions;
  const [dialog, setDialog] = useState<'rename' | 'delete' | null>(null);
  const { isDownloading, download } = useSongDownload();
  const closeDialog = () => setDialog(null);

  const items: MenuItem[] = [];
  if (!isSaved && audioUrl) {
    items.push({ id: 'save', label: saving ? '入库中...' : '保存入库', disabled: saving, onSelect: onSave });
  }
  if (isSaved && !published && !isFromLibrary) {
    if (onOpenPublish) items.push({ id: 'publish', label: '发布作品', onSelect: onOpenPublish });
    if (onRename) items.push({ id: 'rename', label: '修改名称', onSelect: () => setDialog('rename') });
  }
  if (audioUrl && downloadAccess === 'allowed') {
    items.push({
      id: 'download',
      label: isDownloading ? '下载中...' : '下载',
      disabled: isDownloading,
      onSelect: () => void download(title, audioUrl),
    });
  }
  items.push({
    id: 'delete',
    label: deleting ? '删除中...' : '删除',
    danger: true,
    disabled: deleting,
    onSelect: () => setDialog('delete'),
  });

  return (
    <>
      <Menu label="更多操作" placement="beside" items={items}>
        <MoreIcon />
      </Menu>
      {dialog === 'rename' && onRename && (
        <RenameSongDialog songId={song.id} title={title} onRename={onRename} onClose={closeDialog} />
      )}
      {dialog === 'delete' && (
        <ConfirmDialog
          open
          danger
          title="确认删除"
          message={deletionMessage(song)}
          warning={isFromLibrary ? '' : '此操作不可逆，请谨慎确认'}
          confirmLabel="确认删除"
          cancelLabel="取消"
          onCancel={closeDialog}
          onConfirm={() => {
            closeDialog();
            onDelete?.();
          }}
        />
      )}
    </>
  );
}
