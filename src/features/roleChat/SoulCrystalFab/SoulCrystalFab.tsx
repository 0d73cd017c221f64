/*
 * The round button that opens the crystal menu. Its 3D crystal is imported when the page is idle
 * and mounted into the stage element; if that fails, a plain gem takes its place. A change of
 * theme removes the crystal and mounts a new one.
 */
import { useEffect, useRef, useState } from 'react';
import { whenIdle } from '@/lib/async/idle';
import { classNames } from '@/lib/dom/classNames';
import { useTheme } from '@/state/theme';
import './SoulCrystalFab.css';

/** The 3D library is large, so it is loaded after the page has been shown. */
const AFTER_PAGE = { timeoutMs: 600, fallbackMs: 100 };

export function SoulCrystalFab({ isOpen, onClick }: { isOpen: boolean; onClick: () => void }) {
  const { displayTheme } = useTheme();
  const stage = useRef<HTMLSpanElement>(null);
  // Starts as true, so the gem doesn't flash up while the library is loading.
  const [has3d, setHas3d] = useState(true);

  useEffect(() => {
    let isGone = false;
    let dispose: (() => void) | undefined;
    async function start(): Promise<void> {
      const { mountCrystal } = await import('./crystal');
      // The import can finish after the cleanup has run. Mounting then would leave a crystal that
      // nothing disposes of.
      if (isGone) return;
      dispose = mountCrystal(stage.current!, displayTheme);
      setHas3d(true);
    }
    // Catches a failed import as well as an error thrown by mountCrystal.
    const cancelStart = whenIdle(() => start().catch(() => setHas3d(false)), AFTER_PAGE);
    return () => {
      isGone = true;
      cancelStart();
      dispose?.();
    };
  }, [displayTheme]);

  return (
    <>
      <span className={classNames('soul-crystal-pillar', isOpen && 'open')} />
      <button
        type="button"
        className={classNames('soul-crystal', isOpen && 'open')}
        aria-label="灵魂分析"
        aria-expanded={isOpen}
        onClick={(event) => {
          // Keeps the click from handlers further up the page.
          event.stopPropagation();
          onClick();
        }}
      >
        <span ref={stage} className="soul-crystal-stage" aria-hidden="true">
          {!has3d && <span className="soul-crystal-gem" />}
        </span>
      </button>
    </>
  );
}
