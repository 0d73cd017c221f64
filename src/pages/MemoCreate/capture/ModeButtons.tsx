import { useTranslation } from 'react-i18next';
import { MemoIcon } from '@/features/memo/MemoIcon';
import type { MemoMode } from '../editor/state';
import './ModeButtons.css';

const MODES = [
  { name: 'diary', icon: 'diary' },
  { name: 'voice', icon: 'waves' },
] as const;

/** On either side of the capture button. */
export function ModeButtons({ mode, onChange }: { mode: MemoMode; onChange(mode: MemoMode): void }) {
  const { t } = useTranslation('memo');
  return (
    <div className="memo-modes">
      {MODES.map(({ name, icon }) => (
        <button
          key={name}
          type="button"
          data-guide="memo-capture"
          aria-label={t(`create.switch_${name}`)}
          aria-pressed={name === mode}
          onClick={() => onChange(name)}
        >
          <MemoIcon name={icon} />
        </button>
      ))}
    </div>
  );
}
