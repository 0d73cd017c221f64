import { listenerList } from '@/lib/async/listeners';
import { asList, asRecord, asText } from '@/lib/values';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { repeatIfCut } from '@/services/api/failures';
import { ApiError, errorStatus, refusalText, replyBody } from '@/services/api/replies';
import type { PostImageUpload } from '@/services/media/imageUploads';
import type { Circle } from './circles';
import type { CircleVisibility } from './posts';

export interface NewCircle {
  /** A repeated request with the same id creates no second circle. */
  client_request_id?: string;
  name: string;
  slogan?: string;
  description?: string;
  category_id?: string;
  tags: string[];
  visibility: Circle['visibility'];
}

export type CircleChanges = Partial<
  Record<'slogan' | 'announcement' | 'description' | 'avatar_url' | 'cover_url', string>
>;

export interface CircleJoinRequest {
  id: string;
  user: { display_name: string | null } | null;
  message: string | null;
  created_at: string;
}

/** `explain` reads the error's message from a refusal's `detail`; the default message is `failure`. */
async function requestCircles(
  segments: string[],
  request: ApiRequestInit,
  failure: string,
  explain?: (detail: unknown) => string,
): Promise<Response> {
  const reply = await bffFetch(['/api/circles', ...segments.map(encodeURIComponent)].join('/'), request);
  if (reply.ok) return reply;
  const body = await replyBody(reply);
  throw new ApiError(explain?.(body.detail) || failure, reply.status, body);
}

/** For idempotent changes, which are repeated if the connection breaks. */
const changeCircle = (...call: Parameters<typeof requestCircles>): Promise<Response> =>
  repeatIfCut(() => requestCircles(...call));

/** Returns the new circle's id. */
export async function createCircle(circle: NewCircle): Promise<string> {
  const { id } = await replyBody(await requestCircles([], { json: circle }, '创建圈子失败', refusalText));
  return asText(id);
}

const updates = listenerList<{ circleId: string; changes: CircleChanges }>();

/** Calls back after every saved change, also those of earlier pages. Returns a cleanup function. */
export const onCircleUpdate = updates.subscribe;

const lastSaves = new Map<string, Promise<unknown>>();

/** Saves of one field follow each other, so that an older text that is sent again never replaces a newer one. */
export async function updateCircle(circleId: string, changes: CircleChanges): Promise<void> {
  const field = [circleId, ...Object.keys(changes)].join();
  const send = () => changeCircle([circleId], { method: 'PATCH', json: changes }, '更新圈子失败');
  const save = lastSaves.get(field)?.then(send, send) ?? send();
  lastSaves.set(field, save);
  await save;
  updates.notify({ circleId, changes });
}

const validationText = (detail: unknown) => asText(detail) || asText(asRecord(asList(detail)[0]).msg);

export async function submitJoinRequest(circleId: string, message: string): Promise<void> {
  let isRepeat = false;
  await repeatIfCut(async () => {
    try {
      await requestCircles([circleId, 'join-request'], { json: { message } }, '提交申请失败', validationText);
    } catch (error) {
      // If a repeated call is refused with 409, the first one has already created the request.
      if (!isRepeat || errorStatus(error) !== 409) throw error;
    } finally {
      isRepeat = true;
    }
  });
}

/** The join requests that the pathfinder hasn't answered yet. */
export async function fetchJoinRequests(circleId: string): Promise<CircleJoinRequest[]> {
  const reply = await requestCircles([circleId, 'join-requests'], {}, '获取申请列表失败');
  return asList(await reply.json()) as CircleJoinRequest[];
}

export async function approveJoinRequest(circleId: string, requestId: string): Promise<void> {
  await changeCircle([circleId, 'join-requests', requestId, 'approve'], { method: 'POST' }, '批准申请失败');
}

export async function rejectJoinRequest(circleId: string, requestId: string): Promise<void> {
  await changeCircle([circleId, 'join-requests', requestId, 'reject'], { method: 'POST' }, '拒绝申请失败');
}

export async function removeCircleMember(circleId: string, userId: string): Promise<void> {
  await changeCircle([circleId, 'members', userId], { method: 'DELETE' }, '移除成员失败');
}

export async function createCirclePost(
  circleId: string,
  body: string,
  circleVisibility: CircleVisibility,
  media: PostImageUpload[] = [],
  client_request_id?: string,
): Promise<unknown> {
  const json = { client_request_id, body, circle_visibility: circleVisibility, media };
  return replyBody(await requestCircles([circleId, 'posts'], { json }, '发帖失败', asText));
}
