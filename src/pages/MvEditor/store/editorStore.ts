import { createStore } from 'zustand';
import { randomUuid } from '@/lib/crypto/randomUuid';
import type { MvEditorProject } from '../model/editorProject';
import { applyChange, type Change, type EditorState, initialEditorState } from '../model/editorState';

export const newEditorId = randomUuid;

export function createEditorStore(project: MvEditorProject) {
  const api = createStore(() => initialEditorState(project));
  const set = (change: Change): void => api.setState((state) => applyChange(state, change, newEditorId));
  return {
    api,
    get: api.getState,
    set,
    /**
     * Runs one of the model's operations on the current state, and clears the message of the previous action.
     */
    apply<Args extends unknown[]>(
      operation: (state: EditorState, ...args: Args) => Change,
      ...args: Args
    ): void {
      set({ error: '', exported: false, ...operation(api.getState(), ...args) });
    },
  };
}

export type EditorStore = ReturnType<typeof createEditorStore>;
