import { useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { NameDialog } from '../NameDialog';
import { MAX_TITLE_LENGTH, normalizeSongTitle, songTitleError } from './songTexts';

interface RenameSongDialogProps {
  title: string;
  onRename: (title: string) => Promise<unknown>;
  onClose: () => void;
}

export function RenameSongDialog({ title, onRename, onClose }: RenameSongDialogProps) {
  const [draft, setDraft] = useState(title);
  const [error, setError] = useState('');
  const [renaming, setRenaming] = useState(false);
  const visit = useLatestOnly();

  async function rename() {
    const newTitle = normalizeSongTitle(draft);
    const problem = songTitleError(newTitle);
    if (problem) return setError(problem);
    if (newTitle === title) return onClose();
    const isOpen = visit.watch();
    setRenaming(true);
    try {
      await onRename(newTitle);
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
      onClose={onClose}
    />
  );
}
