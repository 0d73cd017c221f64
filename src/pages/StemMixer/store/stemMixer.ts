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
  const separation = createSeparation(session, loader);
  const mixExport = createMixExport(session);

  separation.resumeSeparation();
  mixExport.resume();

  async function loadModels(): Promise<void> {
    const models = await listSeparationModels();
    if (models) set({ models, modelKey: pickSeparationModel(models, get().modelKey) });
  }
  void loadModels();
  const stopWaking = onWake(['online', 'visible'], () => {
    if (!get().models) void loadModels();
  });

  function stopAll(): void {
    transport.stopPreview();
    loader.cancel();
    sources.cancel();
    separation.stop();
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

    handleReset(): void {
      session.workRound.end();
      stopAll();
      storage.separation.remove();
      storage.mixExport.remove();
      set(BLANK_WORK);
    },

    dispose(): void {
      stopWaking();
      stopAll();
      session.close();
    },
  };
}

export type StemMixer = ReturnType<typeof openStemMixer>;
