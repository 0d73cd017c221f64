import { useEffect } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { PREVIEW_VIEWS, type PreviewView } from './Preview';

/** The digits choose a view; Ctrl or Cmd with S exports. */
export function useShortcuts(actions: { onView(view: PreviewView): void; onExport(): void }): void {
  const latest = useLatest(actions);
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      // Radio buttons act as plain buttons here, and take no text input.
      if (document.activeElement?.matches('input:not([type="radio"]), textarea, select')) return;
      const view = PREVIEW_VIEWS[Number(event.key) - 1];
      if (view) latest.current.onView(view);
      if ((event.ctrlKey || event.metaKey) && event.key.toLowerCase() === 's') {
        event.preventDefault();
        latest.current.onExport();
      }
    };
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, [latest]);
}
