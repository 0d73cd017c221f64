import { fileURLToPath } from 'node:url';
import { type Plugin, type Rolldown, runnerImport } from 'vite';
import type { TextGroup } from '../src/texts/dictionary';

const ENTRY = 'virtual:texts';
const folder = fileURLToPath(new URL('../src/texts/', import.meta.url));

/** The built file with the texts that most users start with. */
export const defaultTexts = (bundle: Rolldown.OutputBundle): Rolldown.OutputChunk | undefined =>
  Object.values(bundle)
    .filter((file) => file.type === 'chunk')
    .find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(`${ENTRY}/zh-CN`)));

type Dictionary = typeof import('../src/texts/dictionary');

async function readTables() {
  const { module: dictionary } = await runnerImport<Dictionary>(`${folder}dictionary.ts`);
  const { module } = await runnerImport<{ namespaces: Record<string, TextGroup> }>(`${folder}namespaces.ts`);
  return {
    languages: dictionary.UI_LANGUAGES,
    names: Object.keys(module.namespaces),
    tables: dictionary.buildLanguageResources(module.namespaces),
  };
}

/**
 * The dictionaries hold their languages side by side, to be written and compared; the app gets one file for
 * each language, so that nobody loads the texts of another.
 */
export function textTables(): Plugin {
  let reading: ReturnType<typeof readTables> | null = null;
  const tables = () => (reading ??= readTables());

  return {
    name: 'vesaro-texts',
    resolveId: (id) => (id.startsWith(ENTRY) ? `\0${id}` : null),
    async load(id) {
      if (!id.startsWith(`\0${ENTRY}`)) return null;
      const { languages, names, tables: byLanguage } = await tables();
      const language = id.slice(ENTRY.length + 2);
      if (language)
        return `export default JSON.parse(${JSON.stringify(JSON.stringify(byLanguage[language]))});`;
      const files = languages.map((name) => `${JSON.stringify(name)}: () => import('${ENTRY}/${name}')`);
      return [
        `export const namespaceNames = ${JSON.stringify(names)};`,
        `const files = { ${files.join(', ')} };`,
        'export const loadLanguage = async (name) => (files[name] ? (await files[name]()).default : {});',
      ].join('\n');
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
