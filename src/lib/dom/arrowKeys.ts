const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/**
 * Lets the arrow keys choose among buttons with the role of tabs or radios, as they do among real radio buttons, and
 * step through the items of an open menu, which has the focus itself at first.
 */
export function chooseByArrowKeys(): () => void {
  function onKeyDown(event: KeyboardEvent): void {
    const { key, target, defaultPrevented, ctrlKey, altKey, metaKey, shiftKey } = event;
    const step = STEPS[key];
    if (!step || defaultPrevented || ctrlKey || altKey || metaKey || shiftKey) return;
    const menu = (target as Element).closest('[role="menu"]');
    if (menu && (target as Element).matches('[role^="menu"]')) {
      event.preventDefault();
      const items = [...menu.querySelectorAll<HTMLElement>('[role^="menuitem"]:not(:disabled)')];
      const place = items.indexOf(target as HTMLElement);
      items.at(place < 0 && step < 0 ? -1 : (place + step) % items.length)?.focus();
      return;
    }
    const option = (target as Element).closest('button:is([role="tab"], [role="radio"])');
    const group = option?.closest('[role="tablist"], [role="radiogroup"]');
    // Tabs stand in a row, where the vertical keys scroll the page.
    if (!option || !group || (group.role === 'tablist' && /Up|Down/.test(key))) return;
    event.preventDefault();
    const options = [...group.querySelectorAll<HTMLElement>(`button[role="${option.role}"]:enabled`)];
    const next = options.at((options.indexOf(option as HTMLElement) + step) % options.length);
    next?.focus();
    next?.click();
  }
  document.addEventListener('keydown', onKeyDown);
  return () => document.removeEventListener('keydown', onKeyDown);
}
