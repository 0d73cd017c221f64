/*
 * Shows the saved image groups as rows, each with a button to load and one to delete it. It keeps
 * no state: the parent supplies the list and both flags, and carries out the actions.
 */
import type { ReactNode } from 'react';
import type { ImageGroup } from '@/services/memo/model/imageGroup';

interface GroupListProps {
  /** Undefined until they have been read. */
  groups: ImageGroup[] | undefined;
  isLoading: boolean;
  /**
   * True while a load or a delete runs. It disables the buttons of all rows, so that no second
   * action starts, but the dialog can still be closed.
   */
  isBusy: boolean;
  errorLine: ReactNode;
  onLoad(group: ImageGroup): void;
  onDelete(group: ImageGroup): void;
  onClose(): void;
}

export function GroupList({
  groups,
  isLoading,
  isBusy,
  errorLine,
  onLoad,
  onDelete,
  onClose,
}: GroupListProps) {
  // The hint about an empty list needs a list that was read and has no entries; undefined groups
  // don't show it. Rows that are already there stay visible below the loading line.
  return (
    <>
      <div className="dialog-body image-group-body">
        {(isLoading || isBusy) && <p className="image-group-empty">正在读取图片组…</p>}
        {!isLoading && !isBusy && groups?.length === 0 && (
          <p className="image-group-empty">还没有保存的图片组</p>
        )}
        {groups?.map((group) => (
          <div key={group.id} className="image-group-row">
            <div>
              <strong>{group.name}</strong>
              <small>
                {group.items.length} 张图片 · {new Date(group.updatedAt ?? group.createdAt).toLocaleString()}
              </small>
            </div>
            <button type="button" disabled={isBusy} onClick={() => onLoad(group)}>
              读取
            </button>
            <button
              type="button"
              aria-label={`删除${group.name}`}
              disabled={isBusy}
              onClick={() => onDelete(group)}
            >
              删除
            </button>
          </div>
        ))}
        {errorLine}
      </div>
      <div className="dialog-actions">
        <button type="button" className="button" onClick={onClose}>
          关闭
        </button>
      </div>
    </>
  );
}
