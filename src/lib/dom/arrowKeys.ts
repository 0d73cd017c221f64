const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/** Lets the arrow keys choose among buttons with the role of tabs or radios, as they do among real radio buttons. */
export function chooseByArrowKeys(): () => void {
  function onKeyDown(event: KeyboardEvent): void {
    const { key, target, defaultPrevented, ctrlKey, altKey, metaKey, shiftKey } = event;
    const step = STEPS[key];
    if (!step || defaultPrevented || ctrlKey || altKey || metaKey || shiftKey) return;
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
