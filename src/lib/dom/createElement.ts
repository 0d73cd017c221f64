/** False, null and undefined are left out, as in JSX. */
export type Child = Node | string | number | false | null | undefined;

/** For pages without React. Texts become text nodes, never markup. */
export function createElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className: string,
  ...children: Child[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  for (const child of children) {
    if (child === false || child === null || child === undefined) continue;
    element.append(typeof child === 'number' ? String(child) : child);
  }
  return element;
}

export function createButton(
  className: string,
  onClick: () => void,
  ...children: Child[]
): HTMLButtonElement {
  const button = createElement('button', className, ...children);
  button.type = 'button';
  button.addEventListener('click', () => onClick());
  return button;
}
