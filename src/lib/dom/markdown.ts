import { whenIdle } from '../async/idle';

const importTools = () => Promise.all([import('marked'), import('dompurify')]);
let tools: Awaited<ReturnType<typeof importTools>> | undefined;

/**
 * The parser and the sanitiser are large, so they load with the first text. They are kept in a variable, because even a
 * repeated `import()` is asynchronous, and a stream's next piece would overtake the one being rendered.
 */
async function loadTools() {
  tools ??= await importTools();
  return tools;
}

/** A formatted text from the server, sanitised. */
export async function renderMarkdown(
  text: string,
  tagClasses: Record<string, string> = {},
): Promise<DocumentFragment> {
  const [{ marked }, { default: purifier }] = await loadTools();
  const fragment = purifier.sanitize(await marked.parse(text, { async: true }), {
    RETURN_DOM_FRAGMENT: true,
    // Texts may contain formatting, but no styles and no form fields.
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
    FORBID_ATTR: ['style'],
  });
  if (!fragment) throw new Error('markdown_unreadable');
  for (const link of fragment.querySelectorAll('a[href]')) {
    link.setAttribute('target', '_blank');
    link.setAttribute('rel', 'noopener noreferrer');
  }
  for (const [tag, className] of Object.entries(tagClasses)) {
    for (const element of fragment.querySelectorAll(tag)) element.className = className;
  }
  return fragment;
}

/** The last block may still grow, or join the one before it: "2" may begin the next list item. */
const OPEN_BLOCKS = 2;

/** The length of the leading blocks that no appended text can change. */
export async function finishedMarkdownLength(text: string): Promise<number> {
  const [{ marked }] = await loadTools();
  const tokens = marked.lexer(text);
  const firstOpen = tokens.filter(({ type }) => type !== 'space').at(-OPEN_BLOCKS);
  if (!firstOpen) return 0;
  const finished = tokens
    .slice(0, tokens.indexOf(firstOpen))
    .map(({ raw }) => raw)
    .join('');
  // The lexer normalises some white space; its lengths are then wrong for the original text.
  return text.startsWith(finished) ? finished.length : 0;
}

/**
 * With characters outside Latin-1, since the JavaScript engine compiles a pattern separately for such texts.
 */
const WARM_UP_SAMPLES = ['', '文', '**文**，*文*', '## 文\n\n- 文\n\n1. 文', '> 文\n\n文'];
const WARM_UP_IDLE = { timeoutMs: 1000, fallbackMs: 100 };

/**
 * The first texts are slow: the tools load and compile their patterns. This does it in advance, one step
 * whenever the page is idle. Returns a cleanup function.
 */
export function warmUpMarkdown(): () => void {
  let isCancelled = false;
  async function renderSamples(): Promise<void> {
    for (const sample of WARM_UP_SAMPLES) {
      await new Promise<void>((resolve) => whenIdle(resolve, WARM_UP_IDLE));
      if (isCancelled) return;
      await renderMarkdown(sample);
    }
  }
  renderSamples().catch(() => {});
  return () => {
    isCancelled = true;
  };
}
