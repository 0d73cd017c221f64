import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { lineWaits } from '@/services/api/lineWaits';
import { useAuth } from '@/state/auth';
import './LineNotice.css';

/** Says on every page, and above dialogs, that paid requests wait for the connection. */
export function LineNotice() {
  const { t } = useTranslation();
  const { user } = useAuth();
  const waits = [...useStore(lineWaits).values()];
  if (!user || waits.length === 0) return null;
  // One that may have arrived concerns points that may be spent, so it counts first.
  const text = waits.includes('unanswered') ? 'line_wait.unanswered' : 'line_wait.not_sent';
  return createPortal(
    <p className="line-notice" role="status">
      {t(text)}
    </p>,
    document.body,
  );
}
