import { onWake } from '@/lib/dom/wakeEvents';
import { asList, asRecord, asText, isRecord } from '@/lib/values';
import { audioLabFetch, audioLabRefusal, readAudioLabReply } from '@/services/music/audioLab';
import { authorizedApiFetch } from '@/services/music/audioTools';
import { pickSeparationModel } from '@/services/music/model/separation';
import { listSeparationModels } from '@/services/music/separation';
import { failureText, type LabSession } from './session';

export async function checkAudioLabHealth({ set }: LabSession): Promise<void> {
  try {
    const response = await audioLabFetch('health');
    const body = await readAudioLabReply(response);
    const { tools, mvsep_configured } = body;
    if (!response.ok && mvsep_configured === undefined) throw audioLabRefusal(response.status, body);
    set({
      toolsReady: isRecord(tools) ? tools.ready === true : null,
      mvsepConfigured: Boolean(mvsep_configured),
      healthError: '',
    });
  } catch (error) {
    set({ healthError: failureText(error, 'err_health_check_failed') });
  }
}

async function loadModels({ get, set }: LabSession): Promise<void> {
  const models = await listSeparationModels();
  if (models) set({ models, modelKey: pickSeparationModel(models, get().modelKey) });
}

/** Stored URLs may be signed and expire; the vault's list has new ones. */
export async function loadMusicList({ set }: LabSession): Promise<void> {
  try {
    const response = await authorizedApiFetch('/api/role/music/list');
    const body = await readAudioLabReply(response);
    if (!response.ok) throw audioLabRefusal(response.status, body);
    const vaultUrls: Record<string, string> = Object.fromEntries(
      asList(body.items)
        .map(asRecord)
        .map(({ id, metadata }) => [String(id), asText(asRecord(metadata).audio_url)]),
    );
    set((state) => ({
      vaultUrls,
      sourceUrl: vaultUrls[state.selectedItemId] || state.sourceUrl,
      processedUrl: vaultUrls[state.processedItemId] || state.processedUrl,
      listError: '',
      // The reason of a failed export stays.
      ...(state.error === state.listError && { error: '' }),
    }));
  } catch (error) {
    const listError = failureText(error, 'err_library_load_failed');
    set((state) => ({
      listError,
      error: state.error === state.listError ? listError : state.error || listError,
    }));
  }
}

/** Repeats failed reads when the device is online again or the user returns. Returns a cleanup function. */
export function loadCatalog(session: LabSession): () => void {
  function load(): void {
    void checkAudioLabHealth(session);
    void loadModels(session);
    void loadMusicList(session);
  }
  load();
  return onWake(['online', 'visible'], () => {
    const { mvsepConfigured, models, listError } = session.get();
    if (mvsepConfigured === null || !models || listError) load();
  });
}
