/*
 * Renders the pin and star buttons of a module. The pin state belongs to the caller and can be
 * switched both ways, whereas the star comes from `useModuleStar` and can only be given, as its
 * button is disabled afterwards.
 */
import { useTranslation } from 'react-i18next';
import { useAuth } from '@/state/auth';
import type { ModuleKey } from './definitions';
import { useModuleStar } from './useModuleStar';

interface ModuleActionsProps {
  id: ModuleKey;
  isPinned: boolean;
  /**
   * Its absence disables the pin button, which still shows the current state.
   */
  onTogglePin?: (id: ModuleKey) => void;
}

export function ModuleActions({ id, isPinned, onTogglePin }: ModuleActionsProps) {
  const { t } = useTranslation('discover');
  // The profile id is undefined while nobody is signed in. The count is shown only above zero, so
  // a module without stars has just the label.
  const { count, isStarred, star } = useModuleStar(id, useAuth().profile?.id);

  return (
    <div className="dv2-actions">
      <button
        type="button"
        className={isPinned ? 'dv2-action active' : 'dv2-action'}
        aria-pressed={isPinned}
        disabled={!onTogglePin}
        onClick={() => onTogglePin?.(id)}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="M9 3.5h6l-.8 6 3.3 3.5v1.5h-11V13l3.3-3.5zM12 14.5v6" />
        </svg>
        {t('pin')}
      </button>
      <button
        type="button"
        className={isStarred ? 'dv2-action active' : 'dv2-action'}
        disabled={isStarred}
        onClick={star}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="m12 3.5 2.6 5.5 5.9.8-4.3 4.2 1 5.9-5.2-2.8-5.2 2.8 1-5.9L3.5 9.8 9.4 9z" />
        </svg>
        {t(isStarred ? 'starred' : 'star')}
        {count > 0 && ` ${count}`}
      </button>
    </div>
  );
}
