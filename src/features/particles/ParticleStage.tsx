import { useEffect, useRef } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import type { StageOptions } from './stage/options';
import type { Stage } from './stage/Stage';
import './ParticleStage.css';

export interface ParticleStageProps extends StageOptions {
  className?: string;
  /** Called when the device has no WebGL or the renderer couldn't be loaded. The stage then stays empty. */
  onUnavailable?(): void;
}

/**
 * Shows images as animated point clouds: the current one in the centre, the others on a carousel around it.
 */
export function ParticleStage(props: ParticleStageProps) {
  const container = useRef<HTMLDivElement>(null);
  const stage = useRef<Stage | null>(null);
  const latestProps = useLatest(props);

  useEffect(() => {
    let isMounted = true;
    // The 3D library is large, so it is loaded only when a stage is shown.
    import('./stage/Stage')
      .then(({ Stage }) => {
        if (isMounted && container.current) stage.current = new Stage(container.current, latestProps.current);
      })
      .catch((error) => {
        console.warn('[ParticleStage] renderer unavailable:', error);
        if (isMounted) latestProps.current.onUnavailable?.();
      });
    return () => {
      isMounted = false;
      stage.current?.dispose();
      stage.current = null;
    };
  }, [latestProps]);

  useEffect(() => stage.current?.update(props));

  return <div ref={container} className={`particle-stage ${props.className ?? ''}`} />;
}
