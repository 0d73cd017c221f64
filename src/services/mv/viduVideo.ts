import { formDataOf } from '@/lib/formData';
import { withoutMetadata } from '@/lib/media/withoutMetadata';
import { asList, isRecord, type JsonRecord } from '@/lib/values';
import { type ApiRequestInit, apiJson } from '@/services/api/apiRequest';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { paidRequest } from '@/services/membership/paidRequest';
import {
  DEFAULT_VIDU_CAPABILITIES,
  type ViduAsset,
  type ViduCapabilities,
  type ViduMediaType,
  type ViduTask,
} from './model/vidu';

const MAX_LISTED_TASKS = 60;

/**
 * Rejects with the text for a membership refusal, otherwise with `fallback`, never with the server's message.
 */
const request = <Body extends object = JsonRecord>(path: string, fallback: string, init?: ApiRequestInit) =>
  apiJson<Body>(`/api/vidu-video/${path}`, init, {
    errorMessage: (body) => friendlyErrorMessage(body.detail || body.message, fallback),
  });

async function post<Result>(
  path: string,
  field: 'asset' | 'task',
  fallback: string,
  init?: ApiRequestInit,
): Promise<Result> {
  const reply = await request(path, fallback, { method: 'POST', ...init });
  if (!isRecord(reply[field])) throw new Error(fallback);
  return reply[field] as Result;
}

export async function fetchViduCapabilities(): Promise<ViduCapabilities> {
  const reply = await request<Partial<ViduCapabilities>>('capabilities', 'VIDU 服务状态读取失败');
  return {
    ...DEFAULT_VIDU_CAPABILITIES,
    ...reply,
    modes: reply.modes ?? [],
    q3_models: reply.q3_models ?? [],
    aspect_ratios: reply.aspect_ratios ?? [],
  };
}

export async function uploadViduAsset(file: File, mediaType: ViduMediaType): Promise<ViduAsset> {
  const sent = (mediaType === 'image' && (await withoutMetadata(file))) || file;
  return post(`assets?media_type=${mediaType}`, 'asset', 'VIDU 素材上传失败', {
    body: formDataOf({ file: sent }),
  });
}

export const importViduAssetFromVault = (sourceId: string, mediaType: ViduMediaType) =>
  post<ViduAsset>(`assets/from-vault?media_type=${mediaType}`, 'asset', 'VIDU 仓库素材读取失败', {
    body: formDataOf({ source_id: sourceId }),
  });

export const createViduTask = (mode: string, payload: JsonRecord): Promise<ViduTask> =>
  paidRequest({
    content: ['vidu', mode, payload],
    send: (requestId, signal) =>
      post<ViduTask>('tasks', 'task', 'VIDU 任务创建失败', {
        json: { mode, payload, client_request_id: requestId },
        signal,
      }),
  });

export async function listViduTasks(): Promise<ViduTask[]> {
  const reply = await request(`tasks?limit=${MAX_LISTED_TASKS}`, 'VIDU 任务读取失败');
  return asList(reply.tasks) as ViduTask[];
}

export const retryViduTask = (taskId: string) =>
  post<ViduTask>(`tasks/${encodeURIComponent(taskId)}/retry`, 'task', 'VIDU 任务重试失败');

export const cancelViduTask = (taskId: string) =>
  post<ViduTask>(`tasks/${encodeURIComponent(taskId)}/cancel`, 'task', 'VIDU 任务取消失败');
