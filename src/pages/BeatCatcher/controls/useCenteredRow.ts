import { useEffect, useRef } from 'react';

/** Keeps a list's row in its middle. Only the list scrolls; it must be its rows' offset parent. */
export function useCenteredRow(index: number) {
  const list = useRef<HTMLOListElement>(null);
  useEffect(() => {
    const row = list.current?.children[index];
    if (!list.current || !(row instanceof HTMLElement)) return;
    const top = row.offsetTop - (list.current.clientHeight - row.offsetHeight) / 2;
    list.current.scrollTo({ top, behavior: 'smooth' });
  }, [index]);
  return list;
}
