import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { focusArrival } from '@/lib/dom/focusContainer';
import type { TextKey } from '@/texts/keys';

/** The path of the app's first page, or null once the user has left that. */
let firstPath: string | null | undefined;

/**
 * When the user comes from another page, the focus goes to the heading, or to this element if there is none yet: screen
 * readers say what has opened, and the next Tab begins there. Rendered before the page, whose own effects may then set
 * the focus elsewhere.
 */
export function PageName({ id }: { id: TextKey<'pages'> }) {
  const name = useTranslation('pages').t(id);
  const { pathname } = useLocation();
  const top = useRef<HTMLElement>(null);

  useEffect(() => {
    if (firstPath === undefined) firstPath = pathname;
    if (firstPath === pathname) return;
    firstPath = null;
    focusArrival(document.querySelector<HTMLElement>('#root h1') ?? top.current!);
  }, [pathname]);

  return <section ref={top} className="sr-only" aria-label={name} />;
}
