import { getCachedQuery } from '@/services/api/accountQueryCache';
import { apiJson } from '@/services/api/apiRequest';
import { type MvVisualStyleCatalog, validateVisualStyleCatalog } from './model/visualStyleCatalog';

const VISUAL_STYLE_CATALOG_CACHE_KEY = 'mv-visual-style-catalog';
const MINUTE_MS = 60_000;

/** The catalog is the same for everybody, so it is requested without a token. */
async function fetchCatalog(): Promise<MvVisualStyleCatalog> {
  const { data } = await apiJson(
    '/api/mv-visual-styles/catalog',
    { headers: { Accept: 'application/json' } },
    { token: null, errorMessage: (_body, status) => `mv_visual_style_catalog_${status}` },
  );
  return validateVisualStyleCatalog(data);
}

/** The styles with their images. Null after a failure; use the built-in list then, which has only names. */
export const loadVisualStyleCatalog = (
  onBackgroundUpdate: (catalog: MvVisualStyleCatalog) => void,
): Promise<MvVisualStyleCatalog | null> =>
  getCachedQuery(VISUAL_STYLE_CATALOG_CACHE_KEY, fetchCatalog, {
    freshForMs: 5 * MINUTE_MS,
    staleForMs: 30 * MINUTE_MS,
    persistForMs: 7 * 24 * 60 * MINUTE_MS,
    onBackgroundUpdate,
  }).catch(() => null);
