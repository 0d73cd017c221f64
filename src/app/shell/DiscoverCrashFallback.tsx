import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { retryAfterCrash, useMissingConnection } from '@/components/layout/crashRecovery';
import type { Crash } from '@/components/layout/ErrorBoundary';
import './DiscoverCrashFallback.css';

interface CrashFallbackProps {
  reset: () => void;
  onBack: () => void;
}

interface CrashPanelProps extends CrashFallbackProps {
  caption: string;
  heading: string;
  text?: string;
  resetLabel?: string;
  backLabel?: string;
}

function CrashPanel({
  caption,
  heading,
  text = '当前页面已进入保护模式，请重试加载。',
  resetLabel = '重新加载',
  backLabel = '返回启动页',
  reset,
  onBack,
}: CrashPanelProps) {
  return (
    <div className="crash-fallback" role="alert">
      <div className="crash-fallback-panel">
        <p className="crash-fallback-caption">{caption}</p>
        <h1>{heading}</h1>
        <p>{text}</p>
        <button type="button" className="crash-fallback-main" onClick={reset}>
          {resetLabel}
        </button>
        <button type="button" onClick={onBack}>
          {backLabel}
        </button>
      </div>
    </div>
  );
}

export function DiscoverCrashFallback(props: CrashFallbackProps) {
  return <CrashPanel caption="DISCOVER" heading="发现页加载异常" {...props} />;
}

export function PageCrashFallback(props: CrashFallbackProps) {
  return <CrashPanel caption="VESARO" heading="页面加载异常" {...props} />;
}

function OfflineFallback(props: CrashFallbackProps) {
  const { t } = useTranslation();
  return (
    <CrashPanel
      caption="VESARO"
      heading={t('offline_page.title')}
      text={t('offline_page.hint')}
      resetLabel={t('btn.retry')}
      backLabel={t('offline_page.back')}
      {...props}
    />
  );
}

interface CrashScreenProps {
  crash: Crash;
  fallback: typeof DiscoverCrashFallback;
  onBack: () => void;
}

/** Replaces content that threw or could not be fetched. */
export function CrashScreen({ crash, fallback, onBack }: CrashScreenProps) {
  const Fallback = useMissingConnection(crash) ? OfflineFallback : fallback;
  return <Fallback reset={() => retryAfterCrash(crash)} onBack={onBack} />;
}

export function CrashedPage(props: Omit<CrashScreenProps, 'onBack'>) {
  const navigate = useNavigate();
  return <CrashScreen {...props} onBack={() => navigate('/splash', { replace: true })} />;
}
