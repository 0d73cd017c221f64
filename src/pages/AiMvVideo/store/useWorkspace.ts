import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { pick } from './draftCells';
import type { WorkspaceState } from './state';
import type { Workspace } from './workspace';

export const WorkspaceContext = createContext<Workspace | null>(null);

export function useWorkspace(): Workspace {
  const workspace = useContext(WorkspaceContext);
  if (!workspace) throw new Error('Used outside the MV page.');
  return workspace;
}

/** Selects a slice of the state. Objects and lists are compared shallowly, so the selector may create one. */
export const useWorkspaceState = <Slice>(select: (state: WorkspaceState) => Slice): Slice =>
  useStore(useWorkspace().store, useShallow(select));

export const useCells = <Key extends keyof WorkspaceState>(...keys: Key[]): Pick<WorkspaceState, Key> =>
  useWorkspaceState((state) => pick(state, keys));
