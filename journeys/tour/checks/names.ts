import type { Page } from 'playwright-core';

const CONTROL_ROLES = new Set([
  'button',
  'checkbox',
  'combobox',
  'ColorWell',
  'DisclosureTriangle',
  'Iframe',
  'link',
  'listbox',
  'menuitem',
  'menuitemcheckbox',
  'menuitemradio',
  'option',
  'radio',
  'searchbox',
  'slider',
  'spinbutton',
  'switch',
  'tab',
  'textbox',
]);

/** A name needs a letter or digit: an arrow or cross alone means nothing to users of a screen reader. */
const WORD = /[\p{L}\p{N}]/u;

/** Controls without a name in the browser's accessibility tree, in the page and its frames. */
export async function findUnnamedControls(page: Page): Promise<string[]> {
  const devtools = await page.context().newCDPSession(page);
  const { frameTree } = await devtools.send('Page.getFrameTree');
  const found: string[] = [];
  for (const { frame } of [frameTree, ...(frameTree.childFrames ?? [])]) {
    const { nodes } = await devtools.send('Accessibility.getFullAXTree', { frameId: frame.id });
    for (const { ignored, role, name, backendDOMNodeId } of nodes) {
      if (ignored || !CONTROL_ROLES.has(role?.value) || WORD.test(name?.value ?? '')) continue;
      const { outerHTML } = await devtools.send('DOM.getOuterHTML', { backendNodeId: backendDOMNodeId });
      found.push(`control without a name: ${outerHTML.slice(0, outerHTML.indexOf('>') + 1)}`);
    }
  }
  await devtools.detach();
  return found;
}
