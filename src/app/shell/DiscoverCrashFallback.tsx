import { useNavigate } from 'react-router';
import { retryAfterCrash, useReloadOnRepeatedFailure } from '@/components/layout/crashRecovery';
import type { Crash } from '@/components/layout/ErrorBoundary';
import './DiscoverCrashFallback.css';

interface CrashFallbackProps {
  reset: () => void;
  onBack: () => void;
}

interface CrashPanelProps extends CrashFallbackProps {
  caption: string;
  heading: string;
}

function CrashPanel({ caption, heading, reset, onBack }: CrashPanelProps) {
  return (
    <div className="crash-fallback" role="alert">
      <div className="crash-fallback-panel">
        <p className="crash-fallback-caption">{caption}</p>
        <h1>{heading}</h1>
        <p>当前页面已进入保护模式，请重试加载。</p>
        <button type="button" className="crash-fallback-main" onClick={reset}>
          重新加载
        </button>
        <button type="button" onClick={onBack}>
          返回启动页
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

interface CrashedPageProps {
  crash: Crash;
  fallback: typeof DiscoverCrashFallback;
}

/** Replaces a page that threw or could not be fetched. */
export function CrashedPage({ crash, fallback: Fallback }: CrashedPageProps) {
  const navigate = useNavigate();
  useReloadOnRepeatedFailure(crash);
  return (
    <Fallback reset={() => retryAfterCrash(crash)} onBack={() => navigate('/splash', { replace: true })} />
  );
}
