import { expect, test } from 'vitest';
import { renderMarkdown } from '@/lib/dom/markdown';
import { createMarkdownView } from './markdownView';

const PARAGRAPHS = '一\n\n二\n\n三\n\n';

async function wholeMarkup(text: string): Promise<string> {
  const container = document.createElement('div');
  container.append(await renderMarkdown(text));
  return container.innerHTML;
}

test.each([
  ['a loose list', `${PARAGRAPHS}1. **甲**\n\n2. 乙\n\n   续\n\n10. 丙\n\n${PARAGRAPHS}`],
  [
    'a table and an underlined title',
    `${PARAGRAPHS}题\n===\n\n| a | b |\n|---|---|\n| 1 | 2 |\n\n${PARAGRAPHS}`,
  ],
  ['code with empty lines', `${PARAGRAPHS}\`\`\`\n${PARAGRAPHS}\`\`\`\n${PARAGRAPHS}`],
  ['Windows line ends', `${PARAGRAPHS}${PARAGRAPHS}`.replaceAll('\n', '\r\n')],
  ['a link that is defined later', `[源]\n\n${PARAGRAPHS}[源]: https://a.invalid`],
  ['a tag around blocks', `${PARAGRAPHS}<details>\n\n${PARAGRAPHS}</details>`],
])('%s looks the same, however much of it has arrived', async (_, text) => {
  const container = document.createElement('div');
  const show = createMarkdownView(container);
  for (let length = 1; length <= text.length; length++) {
    await show(text.slice(0, length));
    expect(container.innerHTML).toBe(await wholeMarkup(text.slice(0, length)));
  }
  await show('另一篇');
  expect(container.innerHTML).toBe(await wholeMarkup('另一篇'));
});

test("each chunk is shown before the next task, so that a fast stream can't block the view", async () => {
  const container = document.createElement('div');
  const show = createMarkdownView(container);
  await show('一');

  const { port1, port2 } = new MessageChannel();
  const nextTask = new Promise((resolve) => {
    port1.onmessage = () => resolve(container.textContent);
  });
  port2.postMessage(null);
  void show(`${PARAGRAPHS}四`);
  expect(await nextTask).toContain('四');
});
