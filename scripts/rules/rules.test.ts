import { expect, test } from 'vitest';
import { checkForbiddenCode } from './forbiddenCode';
import { checkImports } from './imports';
import { checkStyleOwners } from './styleOwners';

const importing = (path: string, specifier: string) => ({
  path,
  text: `import {\n  a,\n} from '${specifier}';`,
});

test.each([
  ['src/pages/A/A.tsx', '@/pages/B/B', 'another page'],
  ['src/pages/A/A.tsx', '../B/B', 'another page'],
  ['src/state/a.ts', '@/player/views/Mini', 'state may not import player'],
  ['src/platform/a.ts', '@/texts/setup', 'platform may not import texts'],
  ['src/lib/async/a.ts', '@/player/model/track', 'lib may not import player'],
  ['src/pages/A/A.tsx', '@capacitor/core', 'Only src/platform'],
  ['src/pages/A/A.tsx', '../../lib/numbers', 'by alias'],
  ['src/pages/A/A.tsx', '../../../cloud/origin', 'outside src/'],
  ['src/features/a/A.tsx', '@/features/b/parts/Row', 'top-level files'],
  ['src/player/model/a.ts', '@/platform/urls', 'A model imports only'],
  ['src/player/model/a.ts', '../engine/web', 'A model imports only'],
  ['src/player/model/a.ts', '@/texts/setup', 'A model imports only'],
  ['src/player/model/a.ts', 'react', 'UI framework'],
  ['cloud/api/a.ts', '../../src/services/api/replies', 'only types'],
  ['standalone/a/main.ts', '@/platform/backendClient', 'standalone imports only'],
])('%s may not import %s', (path, specifier, advice) => {
  expect(checkImports([importing(path, specifier)])).toEqual([expect.stringContaining(advice)]);
});

test.each([
  ['src/lib/async/a.ts', '../numbers'],
  ['src/main.tsx', '@/app/renderApp'],
  ['src/services/music/a.ts', '@/player/model/track'],
  ['src/player/model/a.ts', '@/features/vault/model/item'],
  ['src/features/a/A.tsx', '@/features/b/B'],
  ['src/features/a/A.tsx', '@/features/b/Sheet/Sheet'],
  ['src/platform/bridge.ts', '@capacitor/core'],
  ['src/services/a/a.browser.test.ts', '@/app/App'],
  ['cloud/api/a.ts', '@/player/model/track'],
  ['standalone/a/main.ts', '@/platform/settings'],
])('%s may import %s', (path, specifier) => {
  expect(checkImports([importing(path, specifier)])).toEqual([]);
});

test('lazy imports count, and the local services may take types', () => {
  const lazy = { path: 'src/pages/A/A.tsx', text: "const load = () => import('@/pages/B/B');" };
  const types = { path: 'cloud/a.ts', text: "import type { A } from '@/services/music/a';" };
  expect(checkImports([lazy, types])).toEqual([expect.stringContaining('another page')]);
});

test('features may not form a cycle, whichever files make it', () => {
  const chain = [
    importing('src/features/a/A.ts', '@/features/b/B'),
    importing('src/features/b/x.ts', '@/features/c/C'),
  ];
  expect(checkImports(chain)).toEqual([]);
  const closing = importing('src/features/c/y.ts', '@/features/a/z');
  expect(checkImports([...chain, closing])).toEqual([expect.stringContaining('cycle')]);
});

test.each([
  ['.card { color: red }', 1],
  ['@media (width > 1px) { .other, .card:hover { color: red } }', 1],
  ['html.theme-light .card { color: red }', 1],
  ['.card.is-active { color: red }', 1],
  ['@keyframes spin { 50.5% { opacity: 0 } }', 1],
  ['.page .card { color: red }', 0],
  ['.card.page-card { color: red }', 0],
  ['body.page-open .card { color: red }', 0],
  ['.theme-light .page.is-active { color: red } /* .card { */', 0],
])('beside the owner of a class and a keyframe name, %s makes %i problems', (text, count) => {
  const owner =
    '.card { top: 0 } .theme-light .card.is-active { top: 1px } @keyframes spin { to { top: 0 } }';
  const files = [
    { path: 'src/components/media/Card.css', text: owner },
    { path: 'src/pages/A/A.css', text },
  ];
  expect(checkStyleOwners(files)).toHaveLength(count);
});

test.each([
  ['src/a.ts', 'if (URL.canParse(text)) go();', 1],
  ['src/a.css', '.a { color: color-mix(in srgb, red, blue) }', 1],
  ['src/a.css', '.a { overflow-x: clip }', 1],
  ['src/a.css', '.a { overflow: clip }', 0],
  ['src/a.tsx', 'useTranslation(name);', 1],
  ['src/a.tsx', "useTranslation(); useTranslation('music'); useTranslation(props.namespace);", 0],
  ['cloud/a.ts', 'list.toSorted();', 0],
  ['src/a.tsx', "useFileChooser({ accept: '.mp3, audio/*' });", 1],
  ['src/a.tsx', '<a\n  onClick={() => close()}\n  download\n>', 1],
  ['src/a.tsx', '<Card download={download} />', 0],
  ['src/a.ts', 'navigator.clipboard.writeText(text); void navigator.share?.({ url });', 2],
  ['src/lib/dom/copyText.ts', 'navigator.clipboard.writeText(text);', 0],
])('%s with %s makes %i problems', (path, text, count) => {
  expect(checkForbiddenCode([{ path, text }])).toHaveLength(count);
});
