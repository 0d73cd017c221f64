import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isLibraryEmpty } from './emptyLibrary';
import { StudioTour } from './StudioTour';
import './MusicStudioGuide.css';

/** The tour of the four tools: on request, and by itself for as long as the user has no music. */
export function MusicStudioGuide() {
  const { t } = useTranslation('music');
  const [isOpen, setOpen] = useState(false);
  const autoStartConsumed = useRef(false);
  const trigger = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    const check = new AbortController();
    void isLibraryEmpty(check.signal).then((isEmpty) => {
      if (isEmpty && !check.signal.aborted && !autoStartConsumed.current) setOpen(true);
    });
    return () => check.abort();
  }, []);

  function openByHand() {
    autoStartConsumed.current = true;
    setOpen(true);
  }

  function close() {
    setOpen(false);
    trigger.current?.focus();
  }

  return (
    <>
      <button
        ref={trigger}
        type="button"
        className="studio-guide-trigger"
        title={t('studio_nav_guide.open')}
        aria-label={t('studio_nav_guide.open')}
        aria-expanded={isOpen}
        tabIndex={isOpen ? -1 : undefined}
        onClick={openByHand}
      >
        ?
      </button>
      {isOpen && <StudioTour onClose={close} />}
    </>
  );
}
