/**
 * Formatted texts from the server. Their tools are large and needed only once such a text is shown, so they
 * load with the first one.
 */
export async function renderMarkdown(
  text: string,
  tagClasses: Record<string, string> = {},
): Promise<DocumentFragment> {
  const [{ marked }, { default: purifier }] = await Promise.all([import('marked'), import('dompurify')]);
  const fragment = purifier.sanitize(await marked.parse(text, { async: true }), {
    RETURN_DOM_FRAGMENT: true,
    // Texts format themselves; they neither restyle the page nor ask for anything on it.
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
