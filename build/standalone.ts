import { readdirSync } from 'node:fs';
import { posix } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, normalizePath, type Plugin, type ResolvedConfig, type Rolldown } from 'vite';
import { compressedKilobytes, withStaticImports } from './weight.ts';

const FOLDER = '/standalone';
const root = normalizePath(fileURLToPath(new URL(`..${FOLDER}`, import.meta.url)));

/** For the script that a document needs before it shows anything. */
const DOCUMENT_LIMIT_KB = 60;

/** Inline, so that the class is set before the first paint. */
const NATIVE_CLASS = `<script>if (new URLSearchParams(location.search).get('native') === '1') document.documentElement.classList.add('native-app');</script>
    <style>.native-app, .native-app * { -webkit-user-select: none; user-select: none; -webkit-touch-callout: none; }
    .native-app input, .native-app textarea { -webkit-user-select: text; user-select: text; }</style>`;

/** A document's path below the folder is its URL. */
const documentUrls = (): string[] =>
  readdirSync(root, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.html'))
    .map((name) => `/${normalizePath(name)}`);

const nativeClass: Plugin = {
  name: 'vesaro-native-class',
  transformIndexHtml: {
    order: 'pre',
    handler: (html) => html.replace('<!-- native class -->', NATIVE_CLASS),
  },
};

const documentWeight: Plugin = {
  name: 'vesaro-document-weight',
  generateBundle(_options, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'chunk' || !file.isEntry) continue;
      const kilobytes = compressedKilobytes(withStaticImports(bundle, [file]));
      if (kilobytes > DOCUMENT_LIMIT_KB)
        this.error(
          `${file.name} loads ${kilobytes} KB of compressed script (limit ${DOCUMENT_LIMIT_KB} KB).`,
        );
    }
  },
};

/**
 * The documents are built separately, so that they share no chunk with the app; their files are written with
 * the app's.
 */
function buildDocuments(head: Plugin): Plugin {
  let app: ResolvedConfig;
  return {
    name: 'vesaro-standalone-build',
    apply: 'build',
    configResolved(config) {
      app = config;
    },
    generateBundle: {
      order: 'post',
      async handler() {
        const { target, assetsInlineLimit } = app.build;
        const { output } = (await build({
          configFile: false,
          root,
          mode: app.mode,
          logLevel: 'warn',
          publicDir: app.publicDir,
          resolve: { tsconfigPaths: true },
          plugins: [nativeClass, head, documentWeight],
          build: {
            target,
            assetsInlineLimit,
            write: false,
            assetsDir: 'assets/standalone',
            rolldownOptions: { input: documentUrls().map((url) => root + url) },
          },
        })) as Rolldown.RolldownOutput;
        for (const file of output) {
          const source = file.type === 'chunk' ? file.code : file.source;
          this.emitFile({ type: 'asset', fileName: file.fileName, source });
        }
      },
    },
  };
}

const serveDocuments: Plugin = {
  name: 'vesaro-standalone-dev',
  apply: 'serve',
  configureServer(server) {
    server.middlewares.use((request, _response, next) => {
      const path = request.url?.split('?')[0];
      const isDocument = path?.endsWith('.html') && documentUrls().some((url) => encodeURI(url) === path);
      if (isDocument) request.url = FOLDER + request.url;
      next();
    });
  },
  // The browser doesn't know of the folder, so relative URLs need their full path.
  transformIndexHtml: {
    order: 'pre',
    handler: (html, { path }) =>
      path.startsWith(FOLDER) ? html.replace(/\b(src|href)="\.\//g, `$1="${posix.dirname(path)}/`) : html,
  },
};

/** Builds and serves every HTML file of `standalone/`; `head` writes their settings and security policy. */
export const standaloneDocuments = (head: Plugin): Plugin[] => [
  nativeClass,
  serveDocuments,
  buildDocuments(head),
];
