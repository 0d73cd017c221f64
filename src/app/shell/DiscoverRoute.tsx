import { useLocation } from 'react-router';
import { ErrorBoundary } from '@/components/layout/ErrorBoundary';
import { fetchDiscoverPage } from '../discoverPage';
import { CrashedPage, DiscoverCrashFallback } from './DiscoverCrashFallback';
import { lazyPage } from './lazyPage';

const DiscoverV2 = lazyPage(fetchDiscoverPage);

/** The discover page with its own error boundary, which every navigation resets. */
export function DiscoverRoute() {
  return (
    <ErrorBoundary
      label="discover-v2"
      resetKey={useLocation().key}
      fallback={(crash) => <CrashedPage crash={crash} fallback={DiscoverCrashFallback} />}
    >
      <DiscoverV2 />
    </ErrorBoundary>
  );
}
