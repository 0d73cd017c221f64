import { useEffect, useMemo, useRef, useState } from 'react';
import { type FrameMessage, onWindowMessage, postToWindow } from '../dom/frameMessages';
import { useLatest } from './useLatest';

/**
 * Talks to the document in `<iframe {...frameProps} />`. `post` is null until the frame has loaded and a new
 * function after every load, so an effect that depends on it tells each fresh document again.
 */
export function useFrameLink(onMessage?: (message: FrameMessage) => void) {
  const ref = useRef<HTMLIFrameElement>(null);
  const listener = useLatest(onMessage);
  const [loadCount, setLoadCount] = useState(0);

  useEffect(
    () =>
      onWindowMessage(
        () => ref.current?.contentWindow,
        (message) => listener.current?.(message),
      ),
    [listener],
  );

  const post = useMemo(
    () =>
      loadCount > 0 ? (message: FrameMessage) => postToWindow(ref.current?.contentWindow, message) : null,
    [loadCount],
  );
  return { post, frameProps: { ref, onLoad: () => setLoadCount((count) => count + 1) } };
}
