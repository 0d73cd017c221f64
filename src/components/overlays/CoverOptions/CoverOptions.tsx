import { BottomSheet } from '../BottomSheet';
import type { DialogClassNames } from '../Dialog';
import './CoverOptions.css';

interface CoverOptionsProps {
  onCreate: () => void;
  onPick: () => void;
  onClose: () => void;
  classNames?: DialogClassNames;
}

/** Asks for the source of a new cover: the cover studio or the image vault. */
export function CoverOptions({ onCreate, onPick, onClose, classNames }: CoverOptionsProps) {
  const options = [
    { icon: '＋', name: '新建封面', description: '跳转封面工坊生成新封面', onClick: onCreate },
    { icon: '⊞', name: '到仓库选择', description: '从图片仓库选择已有图片', onClick: onPick },
  ];
  return (
    <BottomSheet
      title="更换封面"
      showClose={false}
      onClose={onClose}
      classNames={classNames}
      panelProps={{ 'data-bottom-bar': true }}
    >
      {options.map(({ icon, name, description, onClick }) => (
        <button key={name} type="button" className="cover-options-choice" onClick={onClick}>
          <span className="cover-options-icon" aria-hidden="true">
            {icon}
          </span>
          <span>
            <strong>{name}</strong>
            <small>{description}</small>
          </span>
        </button>
      ))}
      <button type="button" className="button cover-options-cancel" onClick={onClose}>
        取消
      </button>
    </BottomSheet>
  );
}
