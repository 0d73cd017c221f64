import { bffFetch } from '@/services/api/bffFetch';
import { isMusicVaultEmpty } from '@/services/vault/musicVaultCandidates';

const LOG_TAG = '[MusicStudioGuide]';

/** False whenever that isn't certain: a failed check must not disturb the hub. */
export async function isLibraryEmpty(signal: AbortSignal): Promise<boolean> {
  const giveUp = (message: string, ...details: unknown[]) => {
    if (!signal.aborted) console.warn(`${LOG_TAG} ${message}`, ...details);
    return false;
  };
  try {
    const response = await bffFetch('/api/role/music/list?page=1&page_size=1', { signal });
    if (!response.ok) return giveUp('音乐仓库检查失败，跳过自动指引:', response.status);
    return await response.json().then(isMusicVaultEmpty, () => giveUp('音乐仓库响应无效，跳过自动指引'));
  } catch {
    return giveUp('音乐仓库检查异常，跳过自动指引');
  }
}
