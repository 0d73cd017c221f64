/*
 * Saves images of the canvas as a named group, or lists the saved groups to load or delete,
 * depending on the mode. Saving, loading and deleting all go through `run`, which holds the busy
 * flag and turns a rejection into a message. These requests may outlive the dialog, so the
 * `isOpen` ref decides whether a failure appears in the dialog or is passed to `announce`.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { deleteImageGroup, hasImageGroup, listImageGroups } from '@/services/memo/groups/imageGroups';
import type { ImageGroup } from '@/services/memo/model/imageGroup';
import { useKeptState } from '@/state/keptState';
import { MemoDialog } from '../dialogs/MemoDialog';
import { AssetPendingError, saveCanvasAsGroup, showGroup } from '../editor/groups';
import type { EditorStore } from '../editor/state';
import { GroupList } from './GroupList';
import { SaveGroupForm } from './SaveGroupForm';
import './ImageGroupDialog.css';

export type GroupDialogMode = 'save' | 'load';

interface ImageGroupDialogProps {
  store: EditorStore;
  mode: GroupDialogMode;
  announce(text: string): void;
  onClose(): void;
}

export function ImageGroupDialog({ store, mode, announce, onClose }: ImageGroupDialogProps) {
  const { t } = useTranslation('memo');
  const images = useStore(store, (state) => state.images);
  // Only the load mode shows the list, so the save mode passes null as its key.
  const list = useLatestLoad(mode === 'load' ? mode : null, listImageGroups);
  const [isWorking, setWorking] = useState(false);
  const [failure, setFailure] = useState('');
  const [typedName, setName, forgetName] = useKeptState('image-group-name', '');

  // Requests of the dialog continue after it was closed.
  const isOpen = useRef(true);
  useEffect(() => {
    // React's strict mode runs an effect, its cleanup and the effect again in development. Without
    // this line the ref would then stay false in an open dialog.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  // A rejection of `work` ends in here, so callers may ignore the returned promise. The busy flag
  // is cleared after success and failure alike.
  async function run(failureText: string, work: () => Promise<void>): Promise<void> {
    setWorking(true);
    setFailure('');
    await work().catch((cause) => {
      const text = cause instanceof AssetPendingError ? '所选图片仍在上传，请稍后再试' : failureText;
      if (isOpen.current) setFailure(text);
      else announce(text);
    });
    setWorking(false);
  }

  const save = (name: string, indices: number[]) =>
    run('图片组保存失败，请稍后重试', async () => {
      // The question is only asked for a name that is taken. Declining it ends the work without an
      // error, and the dialog stays open with the typed name.
      if ((await hasImageGroup(name)) && !window.confirm(t('create.group_replace', { name }))) return;
      await saveCanvasAsGroup(store, name, indices);
      // This passes the text as it was typed when the save began, whereas `name` has been trimmed
      // by the form. A failed save doesn't get here, so the name stays for another try.
      forgetName(typedName);
      if (isOpen.current) onClose();
      announce('图片组已保存');
    });

  const load = (group: ImageGroup) =>
    run('图片组中的图片暂时无法读取，请稍后重试', async () => {
      await showGroup(store, group, () => isOpen.current);
      // After a close, a load ends silently, while a finished save is still announced.
      if (!isOpen.current) return;
      onClose();
      announce(`已读取图片组「${group.name}」`);
    });

  function remove(group: ImageGroup): void {
    // Asked before `run`, so declining neither sets the busy flag nor clears an earlier error.
    if (!window.confirm(`确定删除图片组「${group.name}」吗？`)) return;
    void run('图片组删除失败，请稍后重试', async () => {
      await deleteImageGroup(group.id);
      // The row is taken out of the list as it is at that moment, without reading the groups
      // again.
      list.setData((groups) => groups?.filter(({ id }) => id !== group.id));
    });
  }

  // A failed read of the list takes precedence over a failed action, and is the one that offers a
  // retry.
  const shared = {
    isBusy: isWorking,
    onClose,
    errorLine: list.error ? (
      <LoadFailed small text="图片组读取失败，请稍后重试" onRetry={list.reload} />
    ) : (
      failure && (
        <p className="error-box" role="alert">
          {failure}
        </p>
      )
    ),
  };
  return (
    <MemoDialog
      title={mode === 'save' ? '保存图片组' : '读取图片组'}
      closeLabel="关闭"
      classNames={{ panel: 'dialog-panel image-group-dialog' }}
      onClose={onClose}
    >
      {mode === 'save' ? (
        <SaveGroupForm {...shared} images={images} name={typedName} onName={setName} onSave={save} />
      ) : (
        <GroupList {...shared} groups={list.data} isLoading={list.loading} onLoad={load} onDelete={remove} />
      )}
    </MemoDialog>
  );
}
