import { useCallback, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { latestOnly } from '@/lib/async/latestOnly';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { usePoller } from '@/lib/react/usePoller';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { userStore } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import {
  DEFAULT_VIDU_CAPABILITIES,
  isBeingMade,
  isRunningTask,
  type ViduModeId,
  type ViduTask,
} from '@/services/mv/model/vidu';
import { createViduTask, fetchViduCapabilities, listViduTasks } from '@/services/mv/viduVideo';
import { useAuth } from '@/state/auth';
import { i18next } from '@/texts/setup';

const POLL_MS = 2500;
const RELOAD_AFTER_CREATE_MS = 600;

/** Outlives the page, so that a task which is accepted after leaving it shows at the next visit. */
const taskStoreOf = userStore(() => ({
  tasks: [] as ViduTask[],
  /** A list that was requested before a task was created or changed must not overwrite that. */
  changes: latestOnly(),
}));

/**
 * The capabilities of the video service, and the user's tasks (of one mode, or all), polled
 * while any is running.
 */
export function useViduTasks(onlyMode?: ViduModeId) {
  const [capabilities, setCapabilities] = useState(DEFAULT_VIDU_CAPABILITIES);
  const store = taskStoreOf(useAuth().user?.id ?? '');
  const allTasks = useStore(store, (state) => state.tasks);
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState('');
  const loads = useLatestOnly();
  const tasks = onlyMode ? allTasks.filter(({ mode }) => mode === onlyMode) : allTasks;
  const { changes } = store.getState();
  const isRunning = tasks.some(isRunningTask);
  const hasLoaded = capabilities !== DEFAULT_VIDU_CAPABILITIES;

  const load = useCallback(async () => {
    const isCurrent = loads.begin();
    const isUnchanged = changes.watch();
    try {
      const [offered, listed] = await Promise.all([fetchViduCapabilities(), listViduTasks()]);
      if (!isCurrent()) return;
      setCapabilities(offered);
      if (isUnchanged()) store.setState({ tasks: listed });
      setError('');
    } catch (failure) {
      if (isCurrent()) setError(errorText(failure, i18next.t('load_failed', { ns: 'viduVideo' })));
    }
    if (isCurrent()) setLoading(false);
  }, [loads, store, changes]);
  useEffect(() => void load(), [load]);
  useRetryOnWake(!loading && !hasLoaded, load);

  async function reloadSilently(): Promise<void> {
    const isUnchanged = changes.watch();
    const listed = await listViduTasks().catch(() => null);
    if (listed && isUnchanged()) store.setState({ tasks: listed });
  }
  /** Reloads the tasks and returns whether this one has changed, for a request whose answer was lost. */
  async function hasChanged({ id, status }: ViduTask): Promise<boolean> {
    await reloadSilently();
    return store.getState().tasks.some((task) => task.id === id && task.status !== status);
  }
  usePoller(isRunning && 'tasks', reloadSilently, { intervalMs: POLL_MS });

  function changeTasks(update: (tasks: ViduTask[]) => ViduTask[]): void {
    changes.end();
    store.setState((state) => ({ tasks: update(state.tasks) }));
  }
  const putFirst = (task: ViduTask) =>
    changeTasks((held) => [task, ...held.filter(({ id }) => id !== task.id)]);
  const replace = (task: ViduTask) =>
    changeTasks((held) => held.map((known) => (known.id === task.id ? task : known)));

  async function create(mode: string, payload: JsonRecord): Promise<void> {
    putFirst(await createViduTask(mode, payload));
    setTimeout(reloadSilently, RELOAD_AFTER_CREATE_MS);
  }

  return {
    capabilities,
    tasks,
    isRunning,
    loading,
    hasLoaded,
    error,
    setError,
    refresh: load,
    create,
    isBeingMade: (mode: string, payload: JsonRecord) => isBeingMade(allTasks, mode, payload),
    hasChanged,
    putFirst,
    replace,
  };
}
