import { latestOnly } from '@/lib/async/latestOnly';
import { finishedMarkdownLength, renderMarkdown } from '@/lib/dom/markdown';

/** The beginning of the text that further text can't change, and the number of nodes that show it. */
const NOTHING_FINISHED = { text: '', nodeCount: 0 };

/** HTML tags and link definitions can affect other blocks. */
const SPANS_BLOCKS = /<[a-z!]|\]:/i;

/**
 * Replaces the nodes from `start` on, but keeps the leading ones that are unchanged, so that only the end
 * is laid out again.
 */
function replaceChanged(container: Element, start: number, content: DocumentFragment): void {
  const shown = [...container.childNodes].slice(start);
  const wanted = [...content.childNodes];
  let kept = 0;
  while (shown[kept]?.isEqualNode(wanted[kept] ?? null)) kept++;
  for (const node of shown.slice(kept)) node.remove();
  container.append(...wanted.slice(kept));
}

/**
 * Returns a function that shows a text in the container. When the text grows, only its last
 * blocks are parsed again.
 */
export function createMarkdownView(container: Element, tagClasses?: Record<string, string>) {
  const rounds = latestOnly();
  let finished = NOTHING_FINISHED;

  async function render(text: string, isCurrent: () => boolean): Promise<void> {
    const isGrowing = container.hasChildNodes() && text.startsWith(finished.text) && !SPANS_BLOCKS.test(text);
    const kept = isGrowing ? finished : NOTHING_FINISHED;
    const start = kept.text.length;
    const end = start + (isGrowing ? await finishedMarkdownLength(text.slice(start)) : 0);
    const content =
      end > start ? await renderMarkdown(text.slice(start, end), tagClasses) : new DocumentFragment();
    const unfinished = await renderMarkdown(text.slice(end), tagClasses);
    if (!isCurrent()) return;
    finished = { text: text.slice(0, end), nodeCount: kept.nodeCount + content.childNodes.length };
    content.append(unfinished);
    replaceChanged(container, kept.nodeCount, content);
  }

  return function show(text: string): Promise<void> {
    const isCurrent = rounds.begin();
    return render(text, isCurrent).catch(() => {
      if (!isCurrent()) return;
      // If the Markdown tools can't be loaded, the source text is still readable.
      finished = NOTHING_FINISHED;
      container.replaceChildren(text);
    });
  };
}
