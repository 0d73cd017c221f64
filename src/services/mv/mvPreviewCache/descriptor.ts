import { asRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';

/** Names a clip on the device. */
export interface MvPreviewDescriptor {
  accountId: string;
  taskId: string;
  revision: string;
  sourceKey: string;
  cacheKey: string;
}

const FIRST_REVISION = 'v1';

/** Tells a renewed preview of a clip task from the earlier one. */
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

/** Null when nothing can be kept: nobody is signed in, or the clip has no name. */
export function mvPreviewCacheDescriptor(
  taskId: unknown,
  sourceUrl: string,
  revisionText: string,
): MvPreviewDescriptor | null {
  const accountId = getAuthUid();
  const task = trimmedText(String(taskId ?? ''));
  if (!accountId || !task) return null;
  const revision = revisionText.trim() || FIRST_REVISION;
  // Without a revision only the URL tells clips apart; its signature changes and says nothing.
  const sourceKey = revision === FIRST_REVISION ? urlPath(sourceUrl) : task;
  if (!sourceKey) return null;
  const cacheKey = [accountId, task, sourceKey, revision].join(':');
  return { accountId, taskId: task, revision, sourceKey, cacheKey };
}
