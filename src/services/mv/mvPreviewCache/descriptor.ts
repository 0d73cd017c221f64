import { asRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';

/** Identifies a clip in the device's cache. */
export interface MvPreviewDescriptor {
  accountId: string;
  taskId: string;
  revision: string;
  sourceKey: string;
  cacheKey: string;
}

const FIRST_REVISION = 'v1';

/** Changes when the preview of a clip task is rendered again. */
export function mvPreviewRevision(task: JsonRecord): string {
  const metadata = asRecord(task.preview_metadata);
  const preview = asRecord(metadata.preview);
  return [
    metadata.version || 1,
    task.preview_oss_key,
    preview.size_bytes,
    preview.duration_ms,
    asRecord(metadata.generation).generated_at || task.completed_at,
  ]
    .map((value) => value || '')
    .join(':');
}

function urlPath(url: string): string {
  try {
    return new URL(url, window.location.origin).pathname;
  } catch {
    return url.split('?')[0]!;
  }
}

/** Null if the clip can't be cached, because nobody is signed in or it has no id. */
export function mvPreviewCacheDescriptor(
  taskId: unknown,
  sourceUrl: string,
  revisionText: string,
): MvPreviewDescriptor | null {
  const accountId = getAuthUid();
  const task = trimmedText(String(taskId ?? ''));
  if (!accountId || !task) return null;
  const revision = revisionText.trim() || FIRST_REVISION;
  // Without a revision, clips are distinguished by their URL, without its changing signature.
  const sourceKey = revision === FIRST_REVISION ? urlPath(sourceUrl) : task;
  if (!sourceKey) return null;
  const cacheKey = [accountId, task, sourceKey, revision].join(':');
  return { accountId, taskId: task, revision, sourceKey, cacheKey };
}
