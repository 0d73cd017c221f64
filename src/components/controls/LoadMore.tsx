import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { observeNearViewport } from '@/lib/dom/nearViewport';
import { useLatest } from '@/lib/react/useLatest';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { LoadFailed } from './LoadFailed/LoadFailed';

const AHEAD_PX = 800;

/**
 * Stands where the unread part of a list begins, and calls `load` whenever it comes near the screen. If that
 * rejects, it offers a retry.
 */
export function LoadMore({ load }: { load: () => Promise<void> }) {
  const { t } = useTranslation('common');
  const place = useRef<HTMLDivElement>(null);
  const latestLoad = useLatest(load);
  const [state, setState] = useState<'waiting' | 'loading' | 'failed'>('waiting');

  const loadNow = useCallback(async () => {
    setState('loading');
    try {
      await latestLoad.current();
      setState('waiting');
    } catch (error) {
      console.error('Failed to load more of a list:', error);
      setState('failed');
    }
  }, [latestLoad]);

  useEffect(() => {
    if (state === 'waiting') return observeNearViewport(place.current!, AHEAD_PX, loadNow);
  }, [state, loadNow]);
  useRetryOnWake(state === 'failed', loadNow);

  return (
    <div ref={place}>
      {state === 'failed' ? (
        <LoadFailed small onRetry={loadNow} />
      ) : (
        <BouncingDots label={t('player.loading')} />
      )}
    </div>
  );
}
