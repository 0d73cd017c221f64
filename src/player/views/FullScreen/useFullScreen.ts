import { type RefObject, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { afterTwoFrames } from '@/lib/async/frames';
import { useLatest } from '@/lib/react/useLatest';
import { useMusicPlayerControls } from '@/state/playerControls';
import { type AssemblyRects, captureAssemblyRects } from './assembly';

export type FullTab = 'list' | 'lyrics' | 'comments';
export type FullScreenState = ReturnType<typeof useFullScreen>;

interface FullScreenOptions {
  isShown: boolean;
  panel: RefObject<HTMLElement | null>;
  showPanel(): void;
  onLyricsRequest(): void;
}

/** Whether the full screen is open in place of the panel, and on which page. Other pages can request it. */
export function useFullScreen({ isShown, panel, ...callbacks }: FullScreenOptions) {
  const { viewMode, fullscreenLyricsRequest: request } = useMusicPlayerControls();
  const [isOpen, setOpen] = useState(false);
  const [panelRects, setPanelRects] = useState<AssemblyRects>(new Map());
  const [tab, showFullTab] = useState<FullTab>('lyrics');
  const panelRequest = useRef(0);
  const handledRequest = useRef(0);

  const hasPanel = isShown && viewMode === 'list';
  if (isOpen && !hasPanel) setOpen(false);

  function enterFullscreen(): void {
    setPanelRects(captureAssemblyRects(panel.current));
    showFullTab('lyrics');
    setOpen(true);
  }
  const latest = useLatest({ ...callbacks, enterFullscreen });

  // A request that is made while the player is hidden is handled when it shows.
  useEffect(() => {
    if (!isShown || request === handledRequest.current) return;
    latest.current.onLyricsRequest();
    showFullTab('lyrics');
    if (isOpen) {
      handledRequest.current = request;
    } else if (hasPanel) {
      panelRequest.current = request;
      // At once, so that Escape and back are heard as soon as the full screen shows.
      return afterTwoFrames(() => flushSync(() => latest.current.enterFullscreen()));
    } else if (panelRequest.current === request) {
      // The user has closed the panel before it became the full screen.
      handledRequest.current = request;
    } else {
      latest.current.showPanel();
    }
  }, [request, isShown, hasPanel, isOpen, latest]);

  return { isOpen, panelRects, tab, showFullTab, enterFullscreen, close: () => setOpen(false) };
}
