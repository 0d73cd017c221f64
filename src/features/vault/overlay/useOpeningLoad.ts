import { useCallback, useEffect, useRef, useState } from 'react';
import { onWake } from '@/lib/dom/wakeEvents';
import { type LatestLoad, useLatestLoad } from '@/lib/react/useLatestLoad';
import { useAuth } from '@/state/auth';

/**
 * Loads the user's data each time the vault is opened, or the user returns to it. Until the answer arrives, the earlier
 * data is shown and can be edited.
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
    return onWake(['visible'], () => void reload({ silent: true }));
  }, [isOpen, reload]);

  const edit = useCallback<typeof setData>(
    (update) => {
      setData(update);
      // A running load may return data from before the edit, which would undo it. So it is started again.
      if (running.current) void reload({ silent: true });
    },
    [setData, reload],
  );

  return { ...list, setData: edit };
}
