import { posix } from 'node:path';
import { isTestCode, type SourceFile, withoutComments } from './sourceFile';

/** From top to bottom; a layer may only import from later rows. */
const LAYERS = [
  ['app'],
  ['pages'],
  ['features'],
  ['player'],
  ['components'],
  ['state'],
  ['services'],
  ['texts', 'platform'],
  ['lib'],
];
const PLATFORM_PACKAGES = /^(?:@capacitor\/|@capgo\/|capacitor-|@supabase\/)/;
const UI_PACKAGES = /^(?:react|zustand|i18next)/;
const STANDALONE_ADAPTERS = [
  'src/platform/settings',
  'src/platform/sessionShapes',
  'src/platform/backendClientFactory',
];
const IMPORTS = /^(?:import|export)\s+(type\s)?(?:[^'";]*?\sfrom\s+)?'([^']+)'|\bimport\(\s*'([^']+)'/gm;

interface Import {
  from: string;
  specifier: string;
  /** The imported path, relative to the project's root; null for a package. */
  to: string | null;
  typeOnly: boolean;
}

function importsOf({ path, text }: SourceFile): Import[] {
  return [...withoutComments(text).matchAll(IMPORTS)].map(([, type, direct, lazy]) => {
    const specifier = (direct ?? lazy)!;
    let to = null;
    if (specifier.startsWith('.')) to = posix.join(posix.dirname(path), specifier);
    else if (specifier.startsWith('@/')) to = `src/${specifier.slice(2)}`;
    else if (specifier.startsWith('@testing/')) to = specifier.slice(1);
    return { from: path, specifier, to, typeOnly: Boolean(type) };
  });
}

function layerOf(path: string): string {
  const [top, layer, rest] = path.split('/');
  if (top !== 'src') return top!;
  return rest ? layer! : 'app';
}

const depthOf = (layer: string): number => LAYERS.findIndex((row) => row.includes(layer));
/** The page or feature that a path belongs to. */
const unitOf = (path: string): string => path.split('/')[2]!;
const isModel = (path: string): boolean => path.startsWith('src/') && path.includes('/model/');
const isTextData = (path: string): boolean => layerOf(path) === 'texts' && path !== 'src/texts/setup';

/** `features/a/file`, or the main file of a component folder there: `features/a/Sheet/Sheet`. */
function isFeatureEntry(path: string): boolean {
  const [first, second, ...deeper] = path.split('/').slice(3);
  return second === undefined || (second === first && deeper.length === 0);
}

function packageProblem({ from, specifier, typeOnly }: Import): string | null {
  if (layerOf(from) === 'cloud') return null;
  if (PLATFORM_PACKAGES.test(specifier) && layerOf(from) !== 'platform') {
    return 'Only src/platform imports this package, types too: use its adapter, or add one there.';
  }
  return !typeOnly && isModel(from) && UI_PACKAGES.test(specifier)
    ? 'A model is free of the UI framework: move this file out of model/.'
    : null;
}

function appProblem({ from, specifier }: Import, to: string): string | null {
  const [source, target] = [layerOf(from), layerOf(to)];
  if (!to.startsWith('src/')) {
    return 'The app imports nothing from outside src/. (A test helper is named *fixtures.ts or lives in testing/.)';
  }
  if (source !== target && specifier.startsWith('.'))
    return `Import across layers by alias: '@/${to.slice(4)}'.`;
  if (isModel(from)) {
    const isPure = isModel(to) || isTextData(to) || (target === 'lib' && !to.startsWith('src/lib/react/'));
    if (isPure) return source === 'pages' && target === 'pages' ? sameLayerProblem(from, to) : null;
    return 'A model imports only lib, models and text data: move what it needs (types too) into a model/ folder, pass it in, or move this file out of model/.';
  }
  if (source === target) return sameLayerProblem(from, to);
  if (depthOf(target) > depthOf(source) || (isModel(to) && source !== 'lib')) return null;
  return `${source} may not import ${target}: move what is needed down a layer or into a model/ folder, or pass it in.`;
}

function sameLayerProblem(from: string, to: string): string | null {
  if (unitOf(from) === unitOf(to) || isModel(to)) return null;
  if (layerOf(from) === 'pages')
    return 'A page never imports another page: move what both need to features/ or lower.';
  return layerOf(from) === 'features' && !isFeatureEntry(to)
    ? `A feature uses only another's top-level files and models: move this file up to features/${unitOf(to)}/.`
    : null;
}

function importProblem(entry: Import): string | null {
  const { from, to, typeOnly } = entry;
  if (to === null) return packageProblem(entry);
  const source = layerOf(from);
  if (source === 'cloud') {
    const isAllowed = !to.startsWith('src/') || typeOnly || isModel(to);
    return isAllowed ? null : 'cloud takes only types (`import type`) and models from src.';
  }
  if (source === 'standalone') {
    const isShared = isModel(to) || to.endsWith('.css') || STANDALONE_ADAPTERS.includes(to);
    const isAllowed = isShared || ['standalone', 'lib'].includes(layerOf(to));
    return isAllowed
      ? null
      : `standalone imports only lib, models, style sheets, ${STANDALONE_ADAPTERS.join(' and ')}.`;
  }
  return appProblem(entry, to);
}

function featureCycles(imports: Import[]): string[] {
  const edges = new Map<string, Map<string, Import>>();
  for (const entry of imports) {
    const { from, to } = entry;
    if (!to || layerOf(from) !== 'features' || layerOf(to) !== 'features') continue;
    if (unitOf(from) === unitOf(to) || isModel(to)) continue;
    edges.set(unitOf(from), (edges.get(unitOf(from)) ?? new Map()).set(unitOf(to), entry));
  }
  const problems: string[] = [];
  const visited = new Set<string>();
  function visit(feature: string, trail: Import[]): void {
    const start = trail.findIndex(({ from }) => unitOf(from) === feature);
    if (start >= 0) {
      const steps = trail.slice(start).map(({ from, specifier }) => `${from} imports '${specifier}'`);
      problems.push(
        `${steps.join('\n')}\n  Features import each other in a cycle: pass one side in as a prop, or move it down a layer or into a model/ folder.`,
      );
    } else if (!visited.has(feature)) {
      visited.add(feature);
      for (const [next, entry] of edges.get(feature) ?? []) visit(next, [...trail, entry]);
    }
  }
  for (const feature of edges.keys()) visit(feature, []);
  return problems;
}

/** Checks the imports against the layers in ARCHITECTURE.md. */
export function checkImports(files: SourceFile[]): string[] {
  const imports = files.filter(({ path }) => /\.tsx?$/.test(path) && !isTestCode(path)).flatMap(importsOf);
  const problems = imports.flatMap((entry) => {
    const problem = importProblem(entry);
    return problem ? `${entry.from} imports '${entry.specifier}'\n  ${problem}` : [];
  });
  return [...problems, ...featureCycles(imports)];
}
