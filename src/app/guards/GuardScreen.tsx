import { useTranslation } from 'react-i18next';
import { CornerBackButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { LoadingScreen } from '../shell/LoadingScreen';
import './GuardScreen.css';

/**
 * Shown while the app checks whether a page may be opened, and when the check fails. The user can leave it.
 */
export function GuardScreen({ onRetry, text }: { onRetry?: () => unknown; text?: string }) {
  const { t } = useTranslation('common');
  return (
    <div className="guard-screen">
      {onRetry ? <LoadFailed onRetry={onRetry} /> : <LoadingScreen text={text} />}
      <div className="guard-screen-back">
        <CornerBackButton label={t('btn.back')} />
      </div>
    </div>
  );
}
