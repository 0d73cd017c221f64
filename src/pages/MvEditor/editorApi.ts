import { asList, asText, isRecord, type JsonRecord } from '@/lib/values';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import { normalizeSelectedVersionIds } from '@/services/mv/model/clips/versions';
import { mvBranchPath, mvProjectPath, mvRequest } from '@/services/mv/mvRequest';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { type MvEditorProject, normalizeEditorProject } from './model/editorProject';
import type { EditorState } from './model/editorState';

const VIDEO_API = '/api/mv-video-generation/mv';

export type EditorTextKey = TextKey<'aiMvVideo'>;
export type Montage = Pick<EditorState, 'clips' | 'transitions' | 'cues'>;

export const editorText = (key: EditorTextKey): string => i18next.t(key, { ns: 'aiMvVideo' });

/** A refusal fails with its membership text or the fallback, never with the server's own words. */
const request = (path: string, fallbackKey: EditorTextKey, init: ApiRequestInit): Promise<JsonRecord> =>
  mvRequest(path, init, {
    errorMessage: (body) => friendlyErrorMessage(body.detail ?? body.message, editorText(fallbackKey)),
  });

export async function loadEditorProject(
  projectId: string,
  wantedBranchId: string,
  signal: AbortSignal,
): Promise<MvEditorProject> {
  const { project } = await request(mvProjectPath(projectId), 'editor_load_failed', { signal });
  const branchId = wantedBranchId || (isRecord(project) && asText(project.activeBranchId));
  if (!branchId) throw new Error(editorText('branch_not_ready'));
  const { branch } = await request(mvBranchPath(projectId, branchId), 'editor_load_failed', { signal });
  const view = normalizeEditorProject(project, branch);
  if (!view?.id) throw new Error(editorText('editor_load_failed'));
  return view;
}

const branchIds = (project: MvEditorProject) => ({ project_id: project.id, branch_id: project.branchId });

export async function fetchClipTasks(project: MvEditorProject, signal: AbortSignal) {
  const query = new URLSearchParams(branchIds(project));
  const reply = await request(`${VIDEO_API}/tasks?${query}`, 'video_task_failed', { signal });
  return {
    tasks: asList(reply.tasks).filter(isRecord) as MvClipTask[],
    selectedVersionIds: isRecord(reply.selected_version_ids)
      ? normalizeSelectedVersionIds(reply.selected_version_ids)
      : project.selectedVersionIds,
  };
}

const montageFields = (project: MvEditorProject, { clips, transitions, cues }: Montage) => ({
  ...branchIds(project),
  timeline: clips,
  transitions,
  subtitles: cues,
});

export const saveTimeline = (project: MvEditorProject, montage: Montage) =>
  request(`${VIDEO_API}/timeline`, 'timeline_save_failed', {
    method: 'PATCH',
    json: montageFields(project, montage),
  });

export const requestExport = (project: MvEditorProject, montage: Montage, requestId: string) =>
  request(`${VIDEO_API}/export`, 'video_export_failed', {
    method: 'POST',
    json: {
      ...montageFields(project, montage),
      title: project.name,
      duration_seconds: project.durationSeconds,
      aspect_ratio: project.ratio,
      audio_enabled: Boolean(project.audioUrl),
      client_request_id: requestId,
    },
  });

export async function fetchSongAudio(url: string, signal: AbortSignal): Promise<Blob | null> {
  const response = await bffFetch(`/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}`, { signal });
  return response.ok ? response.blob() : null;
}
