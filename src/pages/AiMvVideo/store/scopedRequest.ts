import type { JsonRecord } from '@/lib/values';
import type { MvProject } from '@/services/mv/model/project/project';
import { applyServerProject } from './projectSync';
import { type IsCurrent, watchScope } from './scope';
import type { Workspace } from './workspace';

export interface ScopedRequest {
  /** A further condition, usually from `workspace.tokens.….begin()`. */
  token?: IsCurrent;
  send(): Promise<JsonRecord>;
  /** Gets the reply and its project, if it has one. Throwing makes it a failure. */
  onSuccess(reply: JsonRecord, project: MvProject | null): unknown;
  onFailure(error: unknown): unknown;
  onSettled?(): void;
}

/**
 * A request whose handlers run only while the project and branch that it was made for are still open: ids such as
 * `script_1` repeat between projects. The reply's `project` is taken in any case. Tells whether it succeeded in
 * time. For a flow of several requests use `watchScope`.
 */
export async function scopedRequest(workspace: Workspace, request: ScopedRequest): Promise<boolean> {
  const isInScope = watchScope(workspace);
  const isCurrent = () => isInScope() && (request.token?.() ?? true);
  let isDropped = false;
  try {
    const reply = await request.send();
    // Decided before the reply's project is taken, which may itself name a new branch.
    isDropped = !isCurrent();
    const project = applyServerProject(workspace, reply.project, isInScope);
    if (!isDropped) await request.onSuccess(reply, project);
    return !isDropped;
  } catch (error) {
    isDropped = !isCurrent();
    if (!isDropped) await request.onFailure(error);
    return false;
  } finally {
    if (!isDropped) request.onSettled?.();
  }
}
