import { fileURLToPath } from 'node:url';
import { normalizePath, type Plugin, type Rolldown, runnerImport } from 'vite';
import type { TextGroup } from '../src/texts/dictionary';

const ENTRY = 'virtual:texts';
const root = normalizePath(fileURLToPath(new URL('../', import.meta.url)));
const folder = `${root}src/texts/`;

/** The modules that may use texts. The lower layers may not. */
const TEXT_READERS = /^(?:testing|src(?!\/(?:lib|platform|texts)\/))\/.*\.tsx?$/;
const NAMESPACE_MENTION =
  /\b(?:useTranslation|getFixedT)\(([^)]*)|\b(?:ns|\w*namespace)\s*[:=]\s*(\[[^\]]*|[^,;}\n]*)/gi;
const OWN_LAZY_IMPORT = /\bimport\(\s*(["'])(?:\.|@\/)[^"']*\1\s*\)/g;

/**
 * The namespaces that the code uses: `useTranslation('a')`, `getFixedT(null, 'a')`, `ns: 'a'`, `namespace:
 * 'a'`.
 */
export function namedNamespaces(code: string, known: readonly string[]): string[] {
  const mentions = [...code.matchAll(NAMESPACE_MENTION)].map((match) => match[1] ?? match[2]).join();
  return known.filter((name) => new RegExp(`["'\`]${name}["'\`]`).test(mentions));
}

/** The built text files that the chunks need. */
export function textChunksOf(
  context: Rolldown.PluginContext,
  bundle: Rolldown.OutputBundle,
  chunks: Rolldown.OutputChunk[],
  language = 'zh-CN',
): Rolldown.OutputChunk[] {
  const named = chunks
    .flatMap(({ moduleIds }) => moduleIds)
    .flatMap((id): string[] => context.getModuleInfo(id)?.meta.textNamespaces ?? []);
  const tableIds = ['common', ...named].map((name) => `\0${ENTRY}/${name}.${language}`);
  return Object.values(bundle)
    .filter((file) => file.type === 'chunk')
    .filter(({ moduleIds }) => moduleIds.some((id) => tableIds.includes(id)));
}

type Dictionary = typeof import('../src/texts/dictionary');

async function readTables() {
  const { module: dictionary } = await runnerImport<Dictionary>(`${folder}dictionary.ts`);
  const { module } = await runnerImport<{ namespaces: Record<string, TextGroup> }>(`${folder}namespaces.ts`, {
    resolve: { tsconfigPaths: true },
  });
  return {
    names: Object.keys(module.namespaces),
    tables: dictionary.buildLanguageResources(module.namespaces),
  };
}

/**
 * The dictionaries list all languages side by side, which makes them easy to write and compare; the build
 * splits them into one file for each namespace and language. Every module declares the namespaces that it
 * uses, and a lazy import resolves only when their texts are loaded. That avoids top-level `await`, which is
 * broken for shared modules in Safari 16. Only tests, which import statically, enable it with `blocking`.
 */
export function textTables({ blocking = false } = {}): Plugin {
  let reading: ReturnType<typeof readTables> | null = null;
  const tables = () => (reading ??= readTables());

  return {
    name: 'vesaro-texts',
    resolveId: (id) => (id.startsWith(ENTRY) ? `\0${id}` : null),
    async load(id) {
      if (!id.startsWith(`\0${ENTRY}`)) return null;
      const { names, tables: byLanguage } = await tables();
      const [namespace, language] = id.slice(`\0${ENTRY}/`.length).split('.');
      if (namespace && language) {
        return `export default JSON.parse(${JSON.stringify(JSON.stringify(byLanguage[language]![namespace]))});`;
      }
      const files = names
        .flatMap((name) => Object.keys(byLanguage).map((language) => `${name}.${language}`))
        .map((file) => `'${file}': () => import('${ENTRY}/${file}')`);
      return [
        `const files = { ${files.join(', ')} };`,
        "export const fetchTextTable = async (language, name) => (await files[name + '.' + language]()).default;",
      ].join('\n');
    },
    async transform(code, id) {
      if (!id.startsWith(root) || !TEXT_READERS.test(id.slice(root.length).split('?')[0]!)) return null;
      const textNamespaces = namedNamespaces(code, (await tables()).names);
      const waiting = blocking ? code : code.replace(OWN_LAZY_IMPORT, '$&.then(__withTexts)');
      if (textNamespaces.length === 0 && waiting === code) return null;
      // Appended at the end, so that line numbers don't change.
      const additions = [
        "import { loadTexts as __loadTexts, requireTexts as __requireTexts, withTexts as __withTexts } from '@/texts/setup';",
        textNamespaces.length > 0 && `__requireTexts(${JSON.stringify(textNamespaces)});`,
        blocking && 'await __loadTexts();',
      ];
      return {
        code: [waiting, ...additions.filter(Boolean)].join('\n'),
        map: null,
        meta: { textNamespaces },
      };
    },
    handleHotUpdate({ file, server }) {
      if (!file.startsWith(folder)) return;
      reading = null;
      for (const module of server.moduleGraph.idToModuleMap.values()) {
        if (module.id?.startsWith(`\0${ENTRY}`)) server.moduleGraph.invalidateModule(module);
      }
      server.ws.send({ type: 'full-reload' });
    },
  };
}
