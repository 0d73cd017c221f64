import { useCallback, useEffect, useState } from 'react';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { usePoller } from '@/lib/react/usePoller';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import type { JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import {
  DEFAULT_VIDU_CAPABILITIES,
  isRunningTask,
  type ViduModeId,
  type ViduTask,
} from '@/services/mv/model/vidu';
import { createViduTask, fetchViduCapabilities, listViduTasks } from '@/services/mv/viduVideo';
import { i18next } from '@/texts/setup';

const POLL_MS = 2500;
const RELOAD_AFTER_CREATE_MS = 600;

/** What the video-model service offers, and the user's tasks (of one mode, or all), followed while any runs. */
export function useViduTasks(onlyMode?: ViduModeId) {
  const [capabilities, setCapabilities] = useState(DEFAULT_VIDU_CAPABILITIES);
  const [allTasks, setTasks] = useState<ViduTask[]>([]);
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState('');
  const loads = useLatestOnly();
  const tasks = onlyMode ? allTasks.filter(({ mode }) => mode === onlyMode) : allTasks;
  const isRunning = tasks.some(isRunningTask);

  const load = useCallback(async () => {
    const isCurrent = loads.begin();
    try {
      const [offered, listed] = await Promise.all([fetchViduCapabilities(), listViduTasks()]);
      if (!isCurrent()) return;
      setCapabilities(offered);
      setTasks(listed);
      setError('');
    } catch (failure) {
      if (isCurrent()) setError(errorText(failure, i18next.t('load_failed', { ns: 'viduVideo' })));
    }
    if (isCurrent()) setLoading(false);
  }, [loads]);
  useEffect(() => void load(), [load]);
  useRetryOnWake(!loading && capabilities === DEFAULT_VIDU_CAPABILITIES, load);

  const reloadSilently = () => listViduTasks().then(setTasks, () => {});
  usePoller(isRunning && 'tasks', reloadSilently, { intervalMs: POLL_MS });

  const putFirst = (task: ViduTask) => setTasks((old) => [task, ...old.filter(({ id }) => id !== task.id)]);
  const replace = (task: ViduTask) =>
    setTasks((old) => old.map((known) => (known.id === task.id ? task : known)));

  async function create(mode: string, payload: JsonRecord): Promise<void> {
    putFirst(await createViduTask(mode, payload));
    setTimeout(reloadSilently, RELOAD_AFTER_CREATE_MS);
  }

  return {
    capabilities,
    tasks,
    isRunning,
    loading,
    error,
    setError,
    refresh: load,
    create,
    putFirst,
    replace,
  };
}
