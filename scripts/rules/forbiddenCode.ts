import { isTestCode, type SourceFile, withoutComments } from './sourceFile';

const tooNew = (instead: string) => `This is newer than Chrome 108 or iOS 16: ${instead}.`;

/** Only the files under `owner` may contain it. */
type Rule = [pattern: RegExp, advice: string, owner?: string];

const SCRIPT_RULES: Rule[] = [
  [/\bURL\.(?:canParse|parse)\(/, tooNew('use parseUrl of @/lib/parseUrl')],
  [
    /\.(?:toSorted|toReversed|toSpliced|with)\(/,
    tooNew('copy the array first, as in [...list].sort(), or map it'),
  ],
  [/\bAbortSignal\.any\(/, tooNew('use withTimeout of @/lib/async/timeLimit, or forward the abort')],
  [/\b(?:Promise\.withResolvers|(?:Object|Map)\.groupBy|Array\.fromAsync)\b/, tooNew('write it out')],
  [/\(\?<[=!]/, tooNew('capture the preceding text in place of a look-behind')],
  [
    /\buseTranslation\((?!['[)]|undefined|(?:\w+\.)?(?:ns|\w*namespace)\b)[^)]*\)/i,
    "The build loads the namespaces that it can see: pass a literal, or a value declared as `namespace: '…'`.",
  ],
  [
    /["'`,\s]audio\/\*/,
    'iPhones offer films for it, and no songs: use SONG_FILES of @/components/audio/songFiles.',
  ],
  [
    /<a\s(?:=>|[^>])*\sdownload\b|\.download = |deviceFiles\/save'/,
    "An iPhone's web view has no downloads: use @/components/share/saveFile/saveFile.",
    'src/components/share/saveFile/',
  ],
  [
    /\bnavigator\.share(?:\?\.)?\(/,
    'It is refused some seconds after a tap: use shareBySystem of @/components/share/systemShare/systemShare.',
    'src/components/share/systemShare/',
  ],
  [
    /\bnavigator\.clipboard\b|\bexecCommand\(/,
    'Safari refuses to copy after a request: use copyTextToClipboard of @/lib/dom/copyText.',
    'src/lib/dom/copyText.ts',
  ],
];
const STYLE_RULES: Rule[] = [
  [/color-mix\(/, tooNew('use rgba() or a token')],
  [/@starting-style/, tooNew('use an animation')],
  [
    /\boverflow-[xy]:\s*clip\b/,
    'Safari 16 then leaves most of the content unpainted: clip both axes, or use "hidden".',
    // The body hands it on to the viewport.
    'src/app/styles/base.css',
  ],
];

/** Finds code that compiles and works in a current desktop browser, but fails on users' devices. */
export function checkForbiddenCode(files: SourceFile[]): string[] {
  return files
    .filter(({ path }) => !path.startsWith('cloud/') && !isTestCode(path))
    .flatMap(({ path, text }) => {
      const code = withoutComments(text);
      return (path.endsWith('.css') ? STYLE_RULES : SCRIPT_RULES).flatMap(([pattern, advice, owner]) => {
        const found = owner && path.startsWith(owner) ? null : pattern.exec(code);
        return found ? `${path} uses ${found[0]}\n  ${advice}` : [];
      });
    });
}
