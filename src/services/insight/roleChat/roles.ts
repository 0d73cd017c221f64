import { withTimeout } from '@/lib/async/timeLimit';
import { asList, asRecord, asText } from '@/lib/values';
import { bffFetch, fetchApiJson } from '@/services/api/bffFetch';
import type { RoleInfo } from '../model/chatRoles';

const LOOKUP_LIMIT_MS = 3000;

function toRoleInfo(value: unknown): RoleInfo {
  const role = asRecord(value);
  return {
    role_id: asText(role.role_id),
    display_name: asText(role.display_name),
    avatar_emoji: asText(role.avatar_emoji),
  };
}

/** The built-in roles, then the user's own. */
export const fetchRoles = (signal: AbortSignal): Promise<RoleInfo[]> =>
  withTimeout(LOOKUP_LIMIT_MS, signal, async (limited) => {
    const response = await bffFetch('/api/role/list', { signal: limited });
    if (!response.ok) throw new Error(`API error: ${response.status}`);
    const reply: unknown = await response.json();
    const { fixed_roles, custom_roles } = asRecord(reply);
    return [fixed_roles, custom_roles, reply].flatMap(asList).map(toRoleInfo);
  });

export async function fetchPickerRoles(signal: AbortSignal): Promise<RoleInfo[]> {
  const { roles } = await fetchApiJson('/api/role/ultimate/roles', { signal });
  return asList(roles)
    .map(toRoleInfo)
    .map((role) => ({ ...role, avatar_emoji: role.avatar_emoji || '🎭' }));
}
