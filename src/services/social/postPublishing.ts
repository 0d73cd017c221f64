/*
 * Publishes and deletes posts over the HTTP API, and turns a refused publication into a readable
 * message. Both requests need a fresh access token, but only the deletion is wrapped in
 * `repeatIfCut`.
 */
import { asRecord, asText, isRecord, parseJson } from '@/lib/values';
import { getBffBaseUrl } from '@/platform/urls';
import { getFreshAccessToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { repeatIfCut } from '@/services/api/failures';
import { errorFromReply } from '@/services/api/replies';
import type { PostImageUpload } from '@/services/media/imageUploads';
import type { PostType, PostVisibility, ProposalType } from './posts';

export interface NewPost {
  /** A post that is sent again with the same id is stored only once. */
  client_request_id?: string;
  category_id?: string;
  post_type: PostType;
  body: string;
  visibility: PostVisibility;
  proposal_type?: ProposalType;
  proposal_title?: string;
  media: PostImageUpload[];
}

const PUBLISH_LIMIT_MS = 12_000;
const CREATE_FAILED = 'Failed to create post';

/**
 * Takes the first text it finds, so that the user sees the most specific reason. A structured
 * detail such as {stage: "media", message: "too big"} gives "[media] too big"; a reply without a
 * usable detail is shown as it came.
 */
function refusalMessage(replyText: string): string {
  const { detail } = asRecord(parseJson(replyText));
  if (!isRecord(detail)) return asText(detail) || replyText || CREATE_FAILED;
  const stage = detail.stage ? `[${detail.stage}] ` : '';
  return stage + (asText(detail.message) || asText(detail.upstream_body) || CREATE_FAILED);
}

export async function createPost(post: NewPost): Promise<unknown> {
  if (!getBffBaseUrl()) throw new Error('当前网络环境无法连接发布服务，请在本地网络中操作');
  const policy = { token: await getFreshAccessToken(), timeZone: true, timeoutMs: PUBLISH_LIMIT_MS };
  const reply = await apiRequest('/api/social/posts', { json: post }, policy);
  const text = await reply.text();
  if (!reply.ok) throw new Error(refusalMessage(text));

  // An empty success reply counts as an empty object. Unreadable text gets its own message, which
  // says that the post was published.
  const created = text ? parseJson(text) : {};
  if (created === undefined) throw new Error('帖子发布成功，但返回结果解析失败');
  return created;
}

export async function deletePost(postId: string): Promise<void> {
  const path = `/api/social/posts/${encodeURIComponent(postId)}`;
  const policy = { token: getFreshAccessToken, timeZone: true };
  const reply = await repeatIfCut(() => apiRequest(path, { method: 'DELETE' }, policy));
  if (!reply.ok) throw await errorFromReply(reply, 'Failed to delete post');
}
