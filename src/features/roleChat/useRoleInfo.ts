import { useState } from 'react';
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
  /** Kept while another role's data load, for the names at its earlier answers. */
  const [listed, setListed] = useState<readonly RoleInfo[]>([]);
  const { loading } = useLatestLoad(roleId, async (signal) => {
    const roles = await fetchRoles(signal);
    if (!signal.aborted) setListed(roles);
  });

  function describe(id: string) {
    const known = listed.find(({ role_id }) => role_id === id);
    const role = known ?? fallbackRoles.find(({ role_id }) => role_id === id);
    const name =
      loading && !known ? t('role_loading') : (role ? role.display_name : id) || t('role_nameless');
    return { name, emoji: role?.avatar_emoji || '✦' };
  }
  const speakerOf = (id: string) => {
    const { name, emoji } = describe(id);
    return `${emoji} ${name}`;
  };

  const { name, emoji } = describe(roleId);
  return {
    loading,
    name,
    emoji,
    intro: t([`role_intro_${roleId}` as TextKey<'guardian'>, 'role_intro']),
    speaker: speakerOf(roleId),
    speakerOf,
    placeholder: t('role_placeholder', { name }),
  };
}
