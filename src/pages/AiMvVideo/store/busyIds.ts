import type { Workspace } from './workspace';

type BusyCell =
  | 'retryingScriptIds'
  | 'regeneratingCharacterIds'
  | 'busySceneStateIds'
  | 'retryingStoryboardIds'
  | 'retryingTaskIds';

/** Marks an item as having a running request. Returns a function that removes the mark. */
export function markBusy(workspace: Workspace, cell: BusyCell, id: string): () => void {
  workspace.set((state) => ({ [cell]: [...state[cell], id] }));
  return () => workspace.set((state) => ({ [cell]: state[cell].filter((other) => other !== id) }));
}
