import type { ToolDependencies } from '@/features/audioTools/useToolVisit';
import { onWake } from '@/lib/dom/wakeEvents';
import { pickSeparationModel } from '@/services/music/model/separation';
import { listSeparationModels } from '@/services/music/separation';
import { createTransport } from '../preview/transport';
import { createMixExport } from './mixExport';
import { createSeparation } from './separation';
import { createMixerSession } from './session';
import { createSources } from './sources';
import { BLANK_WORK } from './state';
import { createStemLoader } from './stemLoader';
import { createTrackEdits } from './trackEdits';

/** One visit of the mixer: restores the user's work, and continues unfinished jobs. */
export function openStemMixer(dependencies: ToolDependencies) {
  const session = createMixerSession(dependencies);
  const { store, get, set, storage } = session;
  const edits = createTrackEdits(session);
  const transport = createTransport(session);
  const loader = createStemLoader(session, edits, transport);
  const sources = createSources(session, loader);
  const separation = createSeparation(session, loader, sources);
  const mixExport = createMixExport(session);

  mixExport.resume();

  async function loadModels(): Promise<void> {
    const models = await listSeparationModels();
    if (models) set({ models, modelKey: pickSeparationModel(models, get().modelKey) });
  }
  void loadModels();
  const stopWaking = onWake(['online', 'visible'], () => {
    if (!get().models) void loadModels();
  });

  function stopWork(): void {
    transport.stopPreview();
    loader.cancel();
    sources.cancel();
    mixExport.stop();
  }

  return {
    store,
    get,
    set,
    edits,
    transport,
    sources,
    separation,
    mixExport,
    retryStems: loader.retryFailed,

    handleReset: () =>
      session.askToReplaceMix(() => {
        session.workRound.end();
        stopWork();
        separation.withdraw();
        storage.mixExport.remove();
        set(BLANK_WORK);
      }),

    dispose(): void {
      stopWaking();
      stopWork();
      separation.stop();
      session.close();
    },
  };
}

export type StemMixer = ReturnType<typeof openStemMixer>;
