import { useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { useKeptEdit } from '@/state/keptState';
import { NameDialog } from '../NameDialog';
import { MAX_TITLE_LENGTH, normalizeSongTitle, songTitleError } from './songTexts';

interface RenameSongDialogProps {
  songId: string;
  title: string;
  onRename: (title: string) => Promise<unknown>;
  onClose: () => void;
}

export function RenameSongDialog({ songId, title, onRename, onClose }: RenameSongDialogProps) {
  const [draft, setDraft, forgetDraft] = useKeptEdit(`song-title:${songId}`, title);
  const [error, setError] = useState('');
  const [renaming, setRenaming] = useState(false);
  const visit = useLatestOnly();

  function close() {
    // What is being saved is kept until it has succeeded.
    if (!renaming) forgetDraft();
    onClose();
  }

  async function rename() {
    const newTitle = normalizeSongTitle(draft);
    const problem = songTitleError(newTitle);
    if (problem) return setError(problem);
    if (newTitle === title) return close();
    const isOpen = visit.watch();
    setRenaming(true);
    try {
      await onRename(newTitle);
      forgetDraft(draft);
      if (isOpen()) onClose();
    } catch (failure) {
      const text = errorText(failure, '歌曲名称更新失败');
      if (!isOpen()) return showPassingTip(text);
      setError(text);
      setRenaming(false);
    }
  }

  return (
    <NameDialog
      title="修改歌曲名称"
      name={draft}
      savedName={title}
      maxLength={MAX_TITLE_LENGTH}
      error={error}
      cancelLabel="取消"
      submitLabel={renaming ? '保存中...' : '保存'}
      canSubmit={!renaming}
      busy={renaming}
      onChange={(name) => {
        setDraft(name);
        setError('');
      }}
      onSubmit={rename}
      onClose={close}
    />
  );
}
