import { asList, asRecord, asText, isRecord } from '@/lib/values';
import { audioLabFetch, audioLabRefusal, readAudioLabReply } from '@/services/music/audioLab';
import { authorizedApiFetch } from '@/services/music/audioTools';
import { pickSeparationModel } from '@/services/music/model/separation';
import { listSeparationModels } from '@/services/music/separation';
import { failureText, type LabSession } from './session';

export async function checkAudioLabHealth({ set }: LabSession): Promise<void> {
  try {
    const { tools, mvsep_configured } = await readAudioLabReply(await audioLabFetch('health'));
    set({
      toolsReady: isRecord(tools) ? tools.ready === true : null,
      mvsepConfigured: Boolean(mvsep_configured),
    });
  } catch (error) {
    set({ error: failureText(error, 'err_health_check_failed') });
  }
}

export async function loadModels({ get, set }: LabSession): Promise<void> {
  const models = await listSeparationModels();
  if (models) set({ models, modelKey: pickSeparationModel(models, get().modelKey) });
}

/** Stored URLs may be signed and run out; the vault's list renews them. */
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
    }));
  } catch (error) {
    set({ error: failureText(error, 'err_library_load_failed') });
  }
}
