import { useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import {
  fetchJourneyProgress,
  readJourneyProgress,
  writeJourneyProgress,
} from '@/services/tasks/journeyProgress';
import { createJourneyStore, type Journey, startJourney } from './createJourney';
import { createStage } from './createStage';
import { journeyConfetti } from './effects';

/** Runs the journey on the element that gets `rootRef`: from the cached progress, then from the server's. */
export function useJourney() {
  const rootRef = useRef<HTMLDivElement>(null);
  const journey = useRef<Journey>(null);
  const [store] = useState(createJourneyStore);

  useLayoutEffect(() => {
    const stage = createStage(rootRef.current!);
    const started = startJourney(store, stage, readJourneyProgress());
    journey.current = started;
    return () => {
      started.stop();
      stage.dispose();
    };
  }, [store]);

  useLatestLoad('progress', async (signal) => {
    const index = await fetchJourneyProgress();
    if (index === null || signal.aborted) return;
    writeJourneyProgress(index);
    journey.current?.setTarget(index);
  });

  function claimReward(): void {
    const root = rootRef.current!;
    store.setState({ claimed: true });
    journeyConfetti(root, root.querySelector('.mj-reward')!);
  }

  return { ...useStore(store), rootRef, claimReward, replay: () => journey.current?.replayJourney() };
}
