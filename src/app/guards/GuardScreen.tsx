import { useTranslation } from 'react-i18next';
import { CornerButton } from '@/components/controls/CornerButton/CornerButton';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { usePageBack } from '@/components/layout/usePageBack';
import { LoadingScreen } from '../shell/LoadingScreen';
import './GuardScreen.css';

/** Stands while it is open whether a page can be shown, and when that couldn't be found out. It can be left. */
export function GuardScreen({ onRetry }: { onRetry?: () => unknown }) {
  const { t } = useTranslation('common');
  const goBack = usePageBack('/discover-v2');
  return (
    <div className="guard-screen">
      {onRetry ? <LoadFailed onRetry={onRetry} /> : <LoadingScreen />}
      <div className="guard-screen-back">
        <CornerButton kind="back" label={t('btn.back')} onClick={goBack} />
      </div>
    </div>
  );
}
