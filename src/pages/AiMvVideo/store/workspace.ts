import { createStore, type StoreApi } from 'zustand';
import { type LatestOnly, latestOnly } from '@/lib/async/latestOnly';
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { type StoreEffect, watchStore } from '@/lib/state/watchStore';
import { INITIAL_STATE, type WorkspaceState } from './state';

/** Groups of requests whose answers are ignored once a project or branch is loaded or left. */
export const PROJECT_TOKENS = [
  'opening',
  'songChoice',
  'libraryRequest',
  'scriptRequest',
  'productionRequest',
  'storyboardRequest',
] as const;

const TOKENS = [...PROJECT_TOKENS, 'audioAnalysis', 'clipTasks', 'projectList', 'page'] as const;

type TokenName = (typeof TOKENS)[number];
export type Changes = Partial<WorkspaceState>;

/** The state of one visit of the page. Actions are plain functions that take it as their first argument. */
export interface Workspace {
  store: StoreApi<WorkspaceState>;
  get(): WorkspaceState;
  /**
   * Values that are equal to the current ones keep their identity, so an answer without news causes no render
   * and no save.
   */
  set(changes: Changes | ((state: WorkspaceState) => Changes)): void;
  watch(inputsOf: (state: WorkspaceState) => unknown[], effect: StoreEffect<WorkspaceState>): () => void;
  tokens: Record<TokenName, LatestOnly>;
  /** Ignores the answers to the running requests of these groups, or of all groups. */
  endRequests(names?: readonly TokenName[]): void;
}

/** An effect that runs while the page is shown. Returns a cleanup function. */
export type WorkspaceRule = (workspace: Workspace) => () => void;

export function createWorkspace(initial: Changes = {}): Workspace {
  const store = createStore<WorkspaceState>(() => ({ ...INITIAL_STATE, ...initial }));
  const tokens = Object.fromEntries(TOKENS.map((name) => [name, latestOnly()])) as Workspace['tokens'];
  return {
    store,
    get: store.getState,
    set(changes) {
      const state = store.getState();
      const next = { ...state, ...(typeof changes === 'function' ? changes(state) : changes) };
      store.setState(reuseUnchanged(state, next));
    },
    watch: (inputsOf, effect) => watchStore(store, inputsOf, effect),
    tokens,
    endRequests(names = TOKENS) {
      for (const name of names) tokens[name].end();
    },
  };
}
