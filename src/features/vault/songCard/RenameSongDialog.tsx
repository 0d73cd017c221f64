import { useState } from 'react';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import { useSubmission } from '@/components/overlays/useSubmission';
import { errorText } from '@/services/api/errorText';
import { announceSongChange } from '@/services/music/songChanges';
import { listVaultMusic } from '@/services/vault/musicVault';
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
  const [draft, setDraft, forgetDraft, edit] = useKeptEdit(`song-title:${songId}`, title);
  const [error, setError] = useState('');
  const { submit } = useSubmission(setError, (failure) => errorText(failure, '歌曲名称更新失败'));

  function close() {
    // While saving, the typed name is kept until that has succeeded.
    if (!busy) forgetDraft();
    onClose();
  }

  async function readTitle(isOpen: () => boolean) {
    const song = (await listVaultMusic()).find(({ id }) => id === songId);
    if (isOpen() && song?.title && song.title !== title)
      announceSongChange({ id: songId, title: song.title });
    return { title: song?.title };
  }

  const newTitle = normalizeSongTitle(draft);
  const [rename, conflictQuestion, busy] = useConflictQuestion(
    { title: edit },
    () =>
      submit(async () => {
        await onRename(newTitle);
        forgetDraft(draft);
      }, onClose),
    readTitle,
  );

  function confirm() {
    const problem = songTitleError(newTitle);
    if (problem) setError(problem);
    else if (newTitle === title && !edit.wasSent) close();
    else rename();
  }

  return (
    <>
      <NameDialog
        title="修改歌曲名称"
        name={draft}
        savedName={title}
        maxLength={MAX_TITLE_LENGTH}
        error={error}
        cancelLabel="取消"
        submitLabel={busy ? '保存中...' : '保存'}
        canSubmit={!busy}
        busy={busy}
        onChange={(name) => {
          setDraft(name);
          setError('');
        }}
        onSubmit={confirm}
        onClose={close}
      />
      {conflictQuestion}
    </>
  );
}
