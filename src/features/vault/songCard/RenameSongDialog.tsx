import { useState } from 'react';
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

  async function rename() {
    const newTitle = normalizeSongTitle(draft);
    const problem = songTitleError(newTitle);
    if (problem) return setError(problem);
    if (newTitle === title) return onClose();
    setRenaming(true);
    try {
      await onRename(newTitle);
      onClose();
    } catch (failure) {
      setError(errorText(failure, '歌曲名称更新失败'));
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
