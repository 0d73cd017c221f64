import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import './LoadFailed.css';

interface LoadFailedProps {
  /** Says what couldn't be loaded, where the general text isn't clear enough. */
  text?: string;
  onRetry: () => unknown;
  /** Shows a row beside or below other content, instead of a notice in the middle of an empty page. */
  small?: boolean;
}

/** Replaces content that couldn't be loaded, so that it doesn't look like an empty list. */
export function LoadFailed({ text, onRetry, small = false }: LoadFailedProps) {
  const { t } = useTranslation('common');
  const [isBusy, setBusy] = useState(false);

  async function retry(): Promise<void> {
    setBusy(true);
    try {
      await onRetry();
    } finally {
      setBusy(false);
    }
  }

  return (
    <div className={classNames('load-failed', small && 'load-failed--small')} role="alert">
      {!small && (
        <span className="load-failed-glyph" aria-hidden="true">
          !
        </span>
      )}
      <p>{text ?? t('load_failed')}</p>
      <button type="button" className="button button--small" disabled={isBusy} onClick={retry}>
        {t('btn.retry')}
      </button>
    </div>
  );
}
