/*
 * Shows a bottom sheet with two ways to change a cover, creating a new one or picking an existing
 * one, and a cancel button; what a choice leads to is left to the caller's callbacks.
 */
import { BottomSheet } from '@/components/overlays/BottomSheet';

interface CoverOptionsProps {
  onCreate: () => void;
  onPick: () => void;
  onClose: () => void;
}

export function CoverOptions({ onCreate, onPick, onClose }: CoverOptionsProps) {
  // The names serve as React keys, so they must differ from each other. A choice calls only its
  // own callback and not onClose, so the caller has to replace or close the sheet.
  const options = [
    { icon: '＋', name: '新建封面', description: '跳转封面工坊生成新封面', onClick: onCreate },
    { icon: '⊞', name: '到仓库选择', description: '从图片仓库选择已有图片', onClick: onPick },
  ];
  return (
    <BottomSheet
      title="更换封面"
      showClose={false}
      onClose={onClose}
      classNames={{
        overlay: 'bottom-sheet-overlay sd-covopt-overlay sd-theme',
        panel: 'bottom-sheet sd-covopt-modal',
      }}
    >
      {options.map(({ icon, name, description, onClick }) => (
        <button key={name} type="button" className="sd-covopt-choice" onClick={onClick}>
          <span className="sd-covopt-icon" aria-hidden="true">
            {icon}
          </span>
          <span>
            <strong>{name}</strong>
            <small>{description}</small>
          </span>
        </button>
      ))}
      <button type="button" className="music-sheet-button sd-cancel" onClick={onClose}>
        取消
      </button>
    </BottomSheet>
  );
}
