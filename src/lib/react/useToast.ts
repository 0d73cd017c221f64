import { useCallback, useEffect, useRef, useState } from 'react';

export interface Toast<Message> {
  message: Message;
  /** Differs for every showing: as a `key` it restarts the animation of a repeated message. */
  id: number;
}

/** A message that disappears by itself. A new one replaces it and gets its full time. `show` and `hide` are stable. */
export function useToast<Message = string>(defaultDurationMs: number) {
  const [shown, setShown] = useState<(Toast<Message> & { durationMs: number }) | null>(null);
  const lastId = useRef(0);

  const hide = useCallback(() => setShown(null), []);
  const show = useCallback(
    (message: Message, durationMs = defaultDurationMs) =>
      setShown({ message, durationMs, id: ++lastId.current }),
    [defaultDurationMs],
  );

  useEffect(() => {
    if (!shown) return;
    const expire = () => setShown((current) => (current === shown ? null : current));
    const timer = setTimeout(expire, shown.durationMs);
    return () => clearTimeout(timer);
  }, [shown]);

  const toast: Toast<Message> | null = shown;
  return { toast, show, hide };
}
