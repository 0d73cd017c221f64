/*
 * Puts together the workbench page: group tabs, the form of the chosen mode and the history of
 * tasks with their actions. `useViduTasks` supplies the capabilities and the task list; orders go
 * through it, and the answers to retries and cancellations are handed back to it. The chosen group
 * and mode sit in the workbench store, next to the form values.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { MvPage } from '@/features/mv/MvPage';
import { MvPageHeader } from '@/features/mv/MvPageHeader';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { RefreshButton, TaskGrid } from '@/features/videoModel/TaskCard';
import { useViduTasks } from '@/features/videoModel/useViduTasks';
import { errorText } from '@/services/api/errorText';
import { VIDU_GROUPS, type ViduGroup, type ViduTask } from '@/services/mv/model/vidu';
import { cancelViduTask, retryViduTask } from '@/services/mv/viduVideo';
import { ViduModeForm } from './ViduModeForm';
import { type TaskAction, WorkbenchTask } from './WorkbenchTask';
import { useWorkbenchStore } from './workbenchStore';
import './ViduVideoPage.css';

export default function ViduVideoPage() {
  const { t } = useTranslation('viduVideo');
  const navigate = useNavigate();
  const service = useViduTasks();
  const { capabilities, tasks, loading, hasLoaded } = service;
  const store = useWorkbenchStore();
  const choice = useStore(store, (state) => state.choice);
  // Without a `modeId` the group falls back to its first mode. The store merges the object, so the
  // form values stay.
  const choose = (group: ViduGroup, modeId?: string) => store.setState({ choice: { group, modeId } });
  // Holds the id of the task acted on last, or an empty string when none is busy.
  const [busyTaskId, setBusyTaskId] = useState('');
  // A chosen id that is not in this list gives way to the first mode. If the list is empty, the
  // form gets undefined and draws nothing.
  const modes = capabilities.modes.filter(({ group }) => group === choice.group);

  async function act(task: ViduTask, action: TaskAction): Promise<void> {
    setBusyTaskId(task.id);
    service.setError('');
    try {
      // The task in the answer is handed straight to the list, by `putFirst` after a retry and by
      // `replace` after a cancellation, without a full refresh here.
      if (action === 'retry') service.putFirst(await retryViduTask(task.id));
      else service.replace(await cancelViduTask(task.id));
    } catch (failure) {
      // Checked even after a refusal: an earlier retry may have succeeded although its answer was lost.
      if (!(await service.hasChanged(task))) service.setError(errorText(failure, t(`${action}_failed`)));
    }
    // Clears only its own mark. If B is started while A still runs, the end of A finds B's id here
    // and leaves it, so B's button stays disabled.
    setBusyTaskId((busyId) => (busyId === task.id ? '' : busyId));
  }

  // The count and the empty text wait for `hasLoaded`, so a list that has yet to arrive isn't
  // announced as empty. `onSelect` passes on the group alone, because a second argument to
  // `choose` would count as a mode id.
  return (
    <>
      <MvPage className="vidu-page">
        <MvPageHeader kicker={t('kicker')} title={t('title')}>
          <RefreshButton disabled={loading} onClick={service.refresh} />
        </MvPageHeader>
        <UnderlineTabs
          label={t('group_label')}
          tabs={VIDU_GROUPS.map((id) => ({ id, label: t(`group_${id}`) }))}
          active={choice.group}
          onSelect={(group) => choose(group)}
        />
        {loading && (
          <p className="vidu-placeholder ai-mv-hint" role="status">
            {t('loading')}
          </p>
        )}
        <ViduModeForm
          capabilities={capabilities}
          mode={modes.find(({ id }) => id === choice.modeId) ?? modes[0]}
          onModeChange={(modeId) => choose(choice.group, modeId)}
          isBeingMade={service.isBeingMade}
          onCreate={service.create}
        />
        <ErrorLine text={service.error} />
        <section className="vidu-history" aria-label={t('task_title')}>
          <h2>
            {t('task_title')} {hasLoaded && <small>{tasks.length}</small>}
          </h2>
          {hasLoaded && tasks.length === 0 && (
            <p className="vidu-placeholder ai-mv-hint">{t('task_empty')}</p>
          )}
          <TaskGrid>
            {tasks.map((task) => (
              <WorkbenchTask
                key={task.id}
                task={task}
                busy={task.id === busyTaskId}
                onAction={(action) => act(task, action)}
              />
            ))}
          </TaskGrid>
        </section>
      </MvPage>
      <BackWithVault accent="gold" onBack={() => navigate('/ai-mv-video')} />
    </>
  );
}
