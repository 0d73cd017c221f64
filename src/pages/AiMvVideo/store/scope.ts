import { scopeKey } from './selectors';
import type { Workspace } from './workspace';

export type IsCurrent = () => boolean;

/**
 * Returns a check that is true as long as the same project and branch are open, and `token`, if given,
 * returns true.
 */
export function watchScope(workspace: Workspace, token: IsCurrent = () => true): IsCurrent {
  const key = scopeKey(workspace.get());
  const isPageShown = workspace.tokens.page.watch();
  return () => isPageShown() && token() && scopeKey(workspace.get()) === key;
}
