import { useTranslation } from 'react-i18next';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { RoleInfo } from '@/services/insight/model/chatRoles';
import { fetchRoles } from '@/services/insight/roleChat/roles';
import type { TextKey } from '@/texts/keys';

/**
 * A role's data for display. If neither the server nor the fallback list has the role, its id is the name.
 */
export function useRoleInfo(roleId: string, fallbackRoles: readonly RoleInfo[]) {
  const { t } = useTranslation('guardian');
  const { data: listed = [], loading } = useLatestLoad(roleId, fetchRoles);
  const role = [...listed, ...fallbackRoles].find(({ role_id }) => role_id === roleId);
  const name = loading ? t('role_loading') : (role ? role.display_name : roleId) || t('role_nameless');
  const emoji = role?.avatar_emoji || '✦';
  return {
    loading,
    name,
    emoji,
    intro: t([`role_intro_${roleId}` as TextKey<'guardian'>, 'role_intro']),
    speaker: `${emoji} ${name}`,
    placeholder: t('role_placeholder', { name }),
  };
}
