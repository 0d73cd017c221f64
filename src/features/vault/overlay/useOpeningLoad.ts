import { useCallback, useEffect, useRef, useState } from 'react';
import { type LatestLoad, useLatestLoad } from '@/lib/react/useLatestLoad';
import { useAuth } from '@/state/auth';

/**
 * Loads the user's data at each opening of the vault. Those of the last opening stay until the answer, and can be
 * edited meanwhile.
 */
export function useOpeningLoad<Data>(
  isOpen: boolean,
  load: (signal: AbortSignal) => Promise<Data>,
): LatestLoad<Data> {
  const userId = useAuth().user?.id ?? null;
  const [wasOpened, setOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setOpened(true);
  const running = useRef<AbortSignal>(null);
  const list = useLatestLoad(wasOpened ? userId : null, async (signal) => {
    running.current = signal;
    try {
      return await load(signal);
    } finally {
      if (running.current === signal) running.current = null;
    }
  });

  const isFirst = useRef(true);
  const { reload, setData } = list;
  useEffect(() => {
    if (!isOpen) return;
    if (!isFirst.current) void reload({ silent: true });
    isFirst.current = false;
  }, [isOpen, reload]);

  const edit = useCallback<typeof setData>(
    (update) => {
      setData(update);
      // The answer of a running load may be older than the edit, and would undo it.
      if (running.current) void reload({ silent: true });
    },
    [setData, reload],
  );

  return { ...list, setData: edit };
}
