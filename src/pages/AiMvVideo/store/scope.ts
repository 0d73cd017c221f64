import { scopeKey } from './selectors';
import type { Workspace } from './workspace';

export type IsCurrent = () => boolean;

/** Notes the open project and branch. The check holds while both are still open, and `token` if given. */
export function watchScope(workspace: Workspace, token: IsCurrent = () => true): IsCurrent {
  const key = scopeKey(workspace.get());
  const isPageShown = workspace.tokens.page.watch();
  return () => isPageShown() && token() && scopeKey(workspace.get()) === key;
}
