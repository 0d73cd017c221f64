/*
 * Shows the entry to the task center with the progress and next reward of the invitation chain.
 * The overview comes from the caller or, without one, from a poller that runs every ten seconds
 * while the page is visible. Until there is an overview, the entry is already usable and shows a
 * pending text.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { usePoller } from '@/lib/react/usePoller';
import { clearTaskOverviewCache, getTaskOverview, type TaskOverview } from '@/services/tasks/taskOverview';
import { formatTaskReward, type TranslateTask } from '@/services/tasks/taskRewards';
import { TASK_ENTRY_PARTICLES } from './taskEntryParticles';
import './TaskCenterEntry.css';

const REFRESH_MS = 10_000;

/** Only the first load may come from the cache. After a failure, the last overview stays. */
function useLiveTaskOverview(isWanted: boolean): TaskOverview | undefined {
  const [overview, setOverview] = useState<TaskOverview>();
  // A ref, because the change needs no new render and has to last from one poll to the next.
  const hasAsked = useRef(false);
  usePoller(
    isWanted && 'task-overview',
    async ({ signal }) => {
      const force = hasAsked.current;
      // Set before the request, so the second poll skips the cache even if the first one failed.
      hasAsked.current = true;
      if (force) clearTaskOverviewCache();
      const loaded = await getTaskOverview(force);
      // An answer that arrives after the poll was aborted must not replace the overview.
      if (!signal.aborted) setOverview(loaded);
    },
    { intervalMs: REFRESH_MS, firstDelayMs: 0, visibleOnly: true, wakeOn: PAGE_RETURN },
  );
  return overview;
}

interface TaskCenterEntryProps {
  className?: string;
  /** The overview to show. Without it, the entry loads its own. */
  overview?: TaskOverview;
  withStaticParticles?: boolean;
}

export function TaskCenterEntry({
  className = '',
  overview,
  withStaticParticles = false,
}: TaskCenterEntryProps) {
  const { t } = useTranslation('taskCenter');
  const navigate = useNavigate();
  // The hook is called in either case, as React requires. An overview from the caller turns the
  // polling off.
  const loaded = useLiveTaskOverview(!overview);
  const chain = (overview ?? loaded)?.chains?.find(({ type }) => type === 'invite');
  // A chain with a total of 0 counts as pending, just like a missing one. With a progress of 2 and
  // a total of 5, the text is "2 / 5".
  const progress = chain?.total ? `${chain.progress} / ${chain.total}` : t('entry_pending');
  // Takes the first node that isn't completed, so the nodes have to come in the order in which
  // they are reached.
  const reward = formatTaskReward(chain?.nodes?.find((node) => !node.completed)?.reward, t as TranslateTask);

  return (
    <button
      type="button"
      className={`task-center-entry ${className}`.trim()}
      aria-label={t('entry_aria')}
      onClick={() => navigate('/task-center')}
    >
      {withStaticParticles && TASK_ENTRY_PARTICLES.map((style) => <i key={style.left} style={style} />)}
      <span className="task-center-entry-mark">✦</span>
      <span className="task-center-entry-texts">
        <strong>{t('title')}</strong>
        <span>{t('entry_subtitle')}</span>
        <small>
          {progress}
          {reward && ` · ${t('next_reward', { reward })}`}
        </small>
      </span>
      <span className="task-center-entry-arrow">→</span>
    </button>
  );
}
