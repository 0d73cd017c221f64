/*
 * Checks that a catalog of all built-in styles passes, and that one with a wrong schema, count,
 * record or id is refused with the matching error.
 */
import { expect, test } from 'vitest';
import { validateVisualStyleCatalog } from './visualStyleCatalog';
import { BUILTIN_VISUAL_STYLES } from './visualStyles';

const schemaVersion = 'mv-visual-style-catalog-v2';
const [first, ...others] = BUILTIN_VISUAL_STYLES;

test("a complete catalog keeps the server's order", () => {
  // Moving the first style to the end makes the order differ from the built-in one. The missing
  // library version is reported as "unknown".
  const styles = [...others, first];
  expect(validateVisualStyleCatalog({ schemaVersion, styles })).toEqual({
    schemaVersion,
    libraryVersion: 'unknown',
    styles,
  });
});

test.each([
  ['another schema', { schemaVersion: 'v1', styles: BUILTIN_VISUAL_STYLES }, 'catalog_invalid'],
  ['a style too many', { styles: [first, first, ...others] }, 'catalog_invalid'],
  ['a malformed style', { styles: [{ ...first, original: null }, ...others] }, 'catalog_invalid'],
  ['a repeated id', { styles: [others[0], ...others] }, 'catalog_ids_invalid'],
  ['an unknown id', { styles: [{ ...first, id: 'vsm_new' }, ...others] }, 'catalog_ids_invalid'],
])('a catalog with %s is refused', (_, catalog, error) => {
  // A row's own `schemaVersion` overrides the valid one. `toThrow` looks for a substring, so the
  // two error names stay distinguishable.
  expect(() => validateVisualStyleCatalog({ schemaVersion, ...catalog })).toThrow(error);
});
