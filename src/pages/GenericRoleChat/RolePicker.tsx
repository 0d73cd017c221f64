/*
 * Lets the user switch to another chat role from a small dropdown. The roles are loaded on mount,
 * and a choice changes the route instead of local state, so the page gets its new role through the
 * URL.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useDismiss } from '@/lib/react/useDismiss';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchPickerRoles } from '@/services/insight/roleChat/roles';

export function RolePicker({ roleId, emoji }: { roleId: string; emoji: string }) {
  const { t } = useTranslation('guardian');
  const navigate = useNavigate();
  // Wraps both the button and the list, so they count as one area for dismissal.
  const picker = useRef<HTMLDivElement>(null);
  const [isOpen, setOpen] = useState(false);
  const { data: roles } = useLatestLoad('roles', fetchPickerRoles);
  useDismiss(picker, isOpen, () => setOpen(false));
  // Nothing is shown while the roles are loading or if there are none. The return must stay below
  // all hooks, which React needs to run in the same order at every render.
  if (!roles?.length) return null;

  function choose(chosenId: string): void {
    setOpen(false);
    // Choosing the current role only closes the list. Replacing the history entry keeps the back
    // button from stepping through earlier roles, and encoding keeps an id with a slash in one
    // path segment.
    if (chosenId !== roleId) navigate(`/generic-chat/${encodeURIComponent(chosenId)}`, { replace: true });
  }

  return (
    <div ref={picker} className="generic-role-picker">
      <button
        type="button"
        className="icon-button"
        aria-label={t('role_switch')}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {emoji}
      </button>
      {isOpen && (
        <div className="generic-role-list">
          {roles.map(({ role_id, display_name, avatar_emoji }) => (
            <button
              key={role_id}
              type="button"
              aria-current={role_id === roleId}
              onClick={() => choose(role_id)}
            >
              <span aria-hidden="true">{avatar_emoji}</span>
              {display_name}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
