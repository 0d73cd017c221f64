import { useEffect, useRef, useState } from 'react';
import { type LatestLoad, useLatestLoad } from '@/lib/react/useLatestLoad';
import { useAuth } from '@/state/auth';

/** Loads for the user at each opening of the vault. What an earlier one has brought stays until the answer. */
export function useOpeningLoad<Data>(
  isOpen: boolean,
  load: (signal: AbortSignal) => Promise<Data>,
): LatestLoad<Data> {
  const userId = useAuth().user?.id ?? null;
  const [wasOpened, setOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setOpened(true);
  const list = useLatestLoad(wasOpened ? userId : null, load);

  const isFirst = useRef(true);
  const { reload } = list;
  useEffect(() => {
    if (!isOpen) return;
    if (!isFirst.current) void reload({ silent: true });
    isFirst.current = false;
  }, [isOpen, reload]);

  return list;
}
