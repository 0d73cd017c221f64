import { createStore } from 'zustand';
import { REWARD_INDEX } from './journeyNodes';

export interface JourneyState {
  /** The node of the next step. */
  current: number;
  walking: boolean;
  /** The intro has finished. */
  ready: boolean;
  claimed: boolean;
}

/** What the journey needs of the screen. Whatever takes a signal stops when that aborts. */
export interface JourneyStage {
  /** Returns a function that ends the intro. */
  playJourneyIntro(): () => void;
  animateSegment(index: number, signal: AbortSignal): Promise<void>;
  celebrateArrival(index: number): void;
  /** Scrolls to the node and lets the user scroll no further. */
  restAt(index: number): void;
  rewind(): void;
}

const INTRO_MS = 2150;
const REWIND_MS = 150;
const LEAD_IN_MS = 80;
const STEP_PAUSE_MS = 150;

/** Never settles once `signal` has aborted, which ends the sequence that awaits it. */
const pause = (ms: number, signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    if (signal.aborted) return;
    const timer = setTimeout(resolve, ms);
    signal.addEventListener('abort', () => clearTimeout(timer));
  });

export const createJourneyStore = () =>
  createStore<JourneyState>(() => ({ current: 0, walking: false, ready: false, claimed: false }));

export type Journey = ReturnType<typeof startJourney>;

/** Plays the intro and walks to `target`. Only one walk ever runs; `stop` ends it. */
export function startJourney(
  store: ReturnType<typeof createJourneyStore>,
  stage: JourneyStage,
  cachedTarget: number,
) {
  const visit = new AbortController();
  const { signal } = visit;
  let target = cachedTarget;

  const isResting = () => store.getState().ready && !store.getState().walking;

  async function playIntro(): Promise<void> {
    store.setState({ current: 0, ready: false, claimed: false });
    const endIntro = stage.playJourneyIntro();
    signal.addEventListener('abort', endIntro);
    await pause(INTRO_MS, signal);
    endIntro();
    store.setState({ ready: true, walking: true });
  }

  async function advanceJourneyTo(destination: number): Promise<void> {
    store.setState({ walking: true });
    await pause(LEAD_IN_MS, signal);
    for (let index = store.getState().current; index < destination; index++) {
      await stage.animateSegment(index, signal);
      store.setState({ current: index + 1 });
      stage.celebrateArrival(index + 1);
      await pause(STEP_PAUSE_MS, signal);
    }
    store.setState({ walking: false });
    stage.restAt(destination);
  }

  /** A running walk isn't extended, and the journey never goes backwards. */
  function setTarget(index: number): void {
    target = index;
    if (isResting() && index > store.getState().current) void advanceJourneyTo(index);
  }

  async function replayJourney(): Promise<void> {
    if (!isResting()) return;
    const destination = store.getState().current;
    store.setState({ walking: true });
    stage.rewind();
    await pause(REWIND_MS, signal);
    await playIntro();
    await advanceJourneyTo(destination);
    store.setState({ claimed: destination === REWARD_INDEX });
  }

  void playIntro().then(() => advanceJourneyTo(target));

  return { setTarget, replayJourney, stop: () => visit.abort() };
}
