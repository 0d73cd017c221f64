import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { RoleInfo } from '@/services/insight/model/chatRoles';
import { fetchRoles } from '@/services/insight/roleChat/roles';

/** A role as it is shown. One that neither the server nor the fallback list knows goes by its id. */
export function useRoleInfo(roleId: string, fallbackRoles: readonly RoleInfo[]) {
  const { data: listed = [], loading } = useLatestLoad(roleId, fetchRoles);
  const role = [...listed, ...fallbackRoles].find(({ role_id }) => role_id === roleId);
  const name = loading ? '加载中…' : (role ? role.display_name : roleId) || '角色对话';
  const emoji = role?.avatar_emoji || '✦';
  return { loading, name, emoji, speaker: `${emoji} ${name}`, placeholder: `和 ${name} 说点什么…` };
}
