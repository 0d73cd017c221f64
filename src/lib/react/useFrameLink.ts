import { type SyntheticEvent, useEffect, useMemo, useRef, useState } from 'react';
import { type FrameMessage, onWindowMessage, postToWindow } from '../dom/frameMessages';
import { ModuleFetchError } from './lazyComponent';
import { useLatest } from './useLatest';

/**
 * Talks to the document in `<iframe {...frameProps} />`. `post` is null until the frame has loaded, and a new
 * function after every load, so that an effect which depends on it runs again for each new document. If the
 * document can't be fetched, an error is thrown to the error boundary; with `coversErrorPages`, the caller
 * itself notices a gateway's error page.
 */
export function useFrameLink(onMessage?: (message: FrameMessage) => void, { coversErrorPages = false } = {}) {
  const ref = useRef<HTMLIFrameElement>(null);
  const listener = useLatest(onMessage);
  const [loadCount, setLoadCount] = useState(0);
  const [unreachableUrl, setUnreachableUrl] = useState('');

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
  if (unreachableUrl) {
    const fetchAgain = () => fetch(unreachableUrl, { method: 'HEAD' });
    throw new ModuleFetchError('frame_fetch_failed', false, fetchAgain, () => {});
  }

  function onLoad({ currentTarget: frame }: SyntheticEvent<HTMLIFrameElement>): void {
    // Error pages fire the same event: the browser's is of another origin, a gateway's has no script of ours.
    const page = frame.contentDocument;
    const isMissing = !page || (!coversErrorPages && !page.querySelector('script[type="module"]'));
    if (loadCount === 0 && isMissing) setUnreachableUrl(frame.src);
    setLoadCount((count) => count + 1);
  }
  return { post, frameProps: { ref, onLoad } };
}
