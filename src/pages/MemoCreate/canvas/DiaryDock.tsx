import { MemoIcon } from '@/features/memo/MemoIcon';
import './DiaryDock.css';

interface DiaryDockProps {
  onGalleryClick(): void;
  onHelpClick(): void;
  onSettingsClick(): void;
}

export function DiaryDock({ onGalleryClick, onHelpClick, onSettingsClick }: DiaryDockProps) {
  return (
    <div className="diary-dock" data-bottom-bar>
      <button type="button" title="创作仓库" data-guide="memo-vault" onClick={onGalleryClick}>
        <MemoIcon name="vault" />
      </button>
      <button type="button" title="使用说明" onClick={onHelpClick}>
        <MemoIcon name="help" size={26} />
      </button>
      <button type="button" title="调节面板" data-guide="memo-params" onClick={onSettingsClick}>
        <MemoIcon name="sliders" />
      </button>
    </div>
  );
}
