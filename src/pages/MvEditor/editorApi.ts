/*
 * Connects the editor to the server. `loadEditorProject` turns a project and one of its branches
 * into an `MvEditorProject`, whose `id` and `branchId` then address the reads, saves and exports.
 * Saving and exporting build their bodies from the same montage fields and pass on the time of the
 * draft that the caller means to replace. Failures are thrown, and `failureMessage` turns them
 * into text for display; only `fetchSongAudio` answers a refused request with null.
 */
import { asRecord, asText } from '@/lib/values';
import { bffFetch } from '@/services/api/bffFetch';
import { errorText } from '@/services/api/errorText';
import { ApiError } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { mvBranchPath, mvRequest, paidMvRequest } from '@/services/mv/mvRequest';
import { fetchMvBranch, fetchMvProject } from '@/services/mv/projectReads';
import { branchFields, type MvBranchRef, VIDEO_GENERATION_PATH } from '@/services/mv/videoGeneration';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { activeBranchIdOf, type MvEditorProject, normalizeEditorProject } from './model/editorProject';
import type { Montage } from './model/editorState';

export type EditorTextKey = TextKey<'aiMvVideo'>;

export const editorText = (key: EditorTextKey): string => i18next.t(key, { ns: 'aiMvVideo' });

/**
 * Refusals by the server are shown with their membership message or the fallback, never in the server's own
 * words.
 */
export const failureMessage = (error: unknown, fallbackKey: EditorTextKey): string =>
  error instanceof ApiError
    ? friendlyErrorMessage(error.body, editorText(fallbackKey))
    : errorText(error, editorText(fallbackKey));

/**
 * With `wantedBranchId`, the project and the branch are requested side by side. Without it, the
 * branch request waits for the project reply, which names the active branch.
 */
export async function loadEditorProject(
  projectId: string,
  wantedBranchId: string,
  signal: AbortSignal,
): Promise<MvEditorProject> {
  // Not awaited here: `readBranch` and `Promise.all` share this one promise, so the project is
  // requested only once.
  const projectReply = fetchMvProject(projectId, signal);
  async function readBranch() {
    const branchId = wantedBranchId || activeBranchIdOf(asRecord((await projectReply).project));
    if (!branchId) throw new Error(editorText('branch_not_ready'));
    return fetchMvBranch(projectId, branchId, signal);
  }
  const [{ project }, { branch }] = await Promise.all([projectReply, readBranch()]);
  const view = normalizeEditorProject(project, branch);
  // Covers both a reply that isn't a record, which normalizes to null, and a project without an
  // id, which no later request could address.
  if (!view?.id) throw new Error(editorText('editor_load_failed'));
  return view;
}

/**
 * Reads the stored branch. Unlike `fetchMvBranch` it doesn't wait for running saves, because a save calls it.
 */
export async function readStoredProject(project: MvEditorProject): Promise<MvEditorProject> {
  // An `MvEditorProject` has no `metadata`, so the draft can come only from the fetched branch,
  // while the project's id and name carry over.
  const { branch } = await mvRequest(mvBranchPath(project.id, project.branchId));
  const stored = normalizeEditorProject(project, branch);
  if (!stored) throw new Error(editorText('editor_load_failed'));
  return stored;
}

export const branchOf = ({ id, branchId }: MvEditorProject): MvBranchRef => ({ projectId: id, branchId });

/**
 * Renames the montage's parts to the names in the request: clips become `timeline` and cues become
 * `subtitles`.
 */
const montageFields = (project: MvEditorProject, { clips, transitions, cues }: Montage) => ({
  ...branchFields(branchOf(project)),
  timeline: clips,
  transitions,
  subtitles: cues,
});

/** Returns the `updated_at` of the saved draft. */
export async function saveTimeline(
  project: MvEditorProject,
  montage: Montage,
  replacedDraftAt?: string,
): Promise<string> {
  const { updated_at } = await mvRequest(`${VIDEO_GENERATION_PATH}/mv/timeline`, {
    method: 'PATCH',
    // The page may be closing.
    keepalive: true,
    json: { ...montageFields(project, montage), replaced_draft_at: replacedDraftAt },
  });
  return asText(updated_at);
}

/** Refused if the stored draft is no longer that of `replacedDraftAt`. */
export function requestExport(project: MvEditorProject, montage: Montage, replacedDraftAt?: string) {
  const json = {
    ...montageFields(project, montage),
    title: project.name,
    duration_seconds: project.durationSeconds,
    aspect_ratio: project.ratio,
    audio_enabled: Boolean(project.audioUrl),
  };
  // The draft time is added only to the body. The third argument stays without it, so two exports
  // of the same montage give an equal `json` even if the draft was saved in between.
  const body = { ...json, replaced_draft_at: replacedDraftAt };
  return paidMvRequest(`${VIDEO_GENERATION_PATH}/mv/export`, body, json);
}

export async function fetchSongAudio(url: string, signal: AbortSignal): Promise<Blob | null> {
  // The encoding keeps a `?` or `&` in the song's URL inside the one query parameter.
  const response = await bffFetch(`/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}`, {
    cache: 'default',
    signal,
  });
  return response.ok ? response.blob() : null;
}
