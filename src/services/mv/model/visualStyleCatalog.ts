/*
 * Turns the server's answer into a typed style catalog or throws. Malformed records are filtered
 * out first, so they surface as a wrong count, and the ids are compared after that.
 */
import { asList, asRecord } from '@/lib/values';
import { toText } from './fields';
import { isVisualStyleRecord, type MvVisualStyle, VISUAL_STYLE_IDS } from './visualStyles';

const SCHEMA_VERSION = 'mv-visual-style-catalog-v2';

export interface MvVisualStyleCatalog {
  schemaVersion: typeof SCHEMA_VERSION;
  libraryVersion: string;
  styles: MvVisualStyle[];
}

/**
 * Throws unless the catalog contains exactly the built-in styles, each once, because drafts and requests may
 * use no others.
 */
export function validateVisualStyleCatalog(data: unknown): MvVisualStyleCatalog {
  const catalog = asRecord(data);
  const styles = asList(catalog.styles).filter(isVisualStyleRecord);
  if (catalog.schemaVersion !== SCHEMA_VERSION || styles.length !== VISUAL_STYLE_IDS.size) {
    throw new Error('mv_visual_style_catalog_invalid');
  }
  // Unknown ids are filtered out and repeated ones collapse in the set, so either makes it smaller
  // than the list. With the count already checked, equal sizes mean that every built-in id is
  // present once.
  const knownIds = new Set(styles.map(({ id }) => id).filter((id) => VISUAL_STYLE_IDS.has(id)));
  if (knownIds.size !== styles.length) throw new Error('mv_visual_style_catalog_ids_invalid');
  return {
    schemaVersion: SCHEMA_VERSION,
    libraryVersion: toText(catalog.libraryVersion || 'unknown'),
    styles,
  };
}
