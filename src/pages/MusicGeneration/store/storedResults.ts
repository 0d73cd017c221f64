import { asList, isRecord } from '@/lib/values';
import { SCALE_KEYS, styleKeyToApiValue } from '@/services/music/musicStyles/vocabulary';
import { i18next } from '@/texts/setup';
import type { MusicForm } from '../form/form';
import { buildMusicParams } from '../form/params';
import { fallbackTags } from '../form/summaries';
import { type MusicResult, mergeMusicResults, musicResultKey, parseParams, parseResult } from '../run/result';
import type { PageStorage } from './storage';

export const untitled = (): string => i18next.t('result_name', { ns: 'music' });

export function storeCurrent(storage: PageStorage, result: MusicResult): void {
  storage.write({
    vm_audio_url: result.audioUrl,
    vm_duration_ms: result.durationMs,
    vm_trace_id: result.traceId,
    vm_vault_item_id: result.vaultItemId,
    vm_save_status: result.saved ? 'saved' : 'idle',
    vm_result_song_title: result.songTitle,
    vm_has_generated: '1',
    vm_result_tags: result.tags,
    vm_result_params: result.params,
    vm_result_cover_image: result.coverImage,
    vm_result_library_id: result.libraryId || null,
    vm_result_published: result.published,
    vm_result_expires_at: result.expiresAt ?? null,
  });
}

export function removeCurrent(storage: PageStorage): void {
  storage.write({
    vm_audio_url: null,
    vm_duration_ms: null,
    vm_trace_id: null,
    vm_vault_item_id: null,
    vm_save_status: null,
    vm_result_cover_image: null,
    vm_result_library_id: null,
    vm_result_published: false,
    vm_result_expires_at: null,
  });
}

/** Older versions stored no style, or one in translated labels. It is replaced once, by the form's style. */
function restoreStyle(storage: PageStorage, form: MusicForm): Pick<MusicResult, 'tags' | 'params'> {
  const json = storage.json('vm_result_params');
  const stored = parseParams(json);
  const isStale = stored.scale !== '' && !SCALE_KEYS.map(styleKeyToApiValue).includes(stored.scale);
  const params = isStale || !isRecord(json) ? buildMusicParams(form) : stored;
  const tags = (!isStale && storage.text('vm_result_tags')) || fallbackTags(form, i18next.language);
  storage.write({ vm_result_tags: tags, vm_result_params: params });
  return { tags, params };
}

function restoreCurrent(storage: PageStorage, form: MusicForm): MusicResult | null {
  const audioUrl = storage.text('vm_audio_url');
  if (!audioUrl) return null;
  const style = restoreStyle(storage, form);
  return {
    ...style,
    audioUrl,
    durationMs: Number(storage.text('vm_duration_ms')) || 0,
    traceId: storage.text('vm_trace_id'),
    vaultItemId: storage.text('vm_vault_item_id'),
    songTitle: storage.text('vm_result_song_title') || storage.text('vm_ai_song_title') || untitled(),
    lyrics: style.params.lyrics,
    saved: storage.text('vm_save_status') === 'saved',
    coverImage: storage.text('vm_result_cover_image') || null,
    libraryId: storage.text('vm_result_library_id'),
    published: storage.text('vm_result_published') === 'true',
    expiresAt: Number(storage.text('vm_result_expires_at')) || undefined,
  };
}

export function restoreResults(storage: PageStorage, form: MusicForm) {
  const current = restoreCurrent(storage, form);
  const stored = asList(storage.json('vm_prev_results'));
  const previous = mergeMusicResults([], stored.filter(isRecord).map(parseResult)).filter(
    (result) => !current || musicResultKey(result) !== musicResultKey(current),
  );
  if (previous.length !== stored.length) storage.write({ vm_prev_results: previous });
  return { current, previous, hasResult: current !== null };
}
