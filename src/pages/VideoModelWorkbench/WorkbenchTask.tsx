/*
 * Draws one task as a card: mode and model as its titles, creation time and an action in the
 * footer, and prompts or an error text between them if there are any. The status alone decides
 * which action is offered. A click is only reported to the caller, which runs the action and sets
 * `busy`.
 */
import { useTranslation } from 'react-i18next';
import { creationTime, TaskCard } from '@/features/videoModel/TaskCard';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { ViduTask } from '@/services/mv/model/vidu';
import { modeLabel } from './modeLabel';
import { modelLabel } from './model/models';
import './WorkbenchTask.css';

/**
 * The values double as text keys: the button shows `t(action)`, and the page builds `retry_failed`
 * or `cancel_failed` from them.
 */
export type TaskAction = 'retry' | 'cancel';

/**
 * A status that is missing here gives undefined, and the card then has no button.
 */
const ACTION_BY_STATUS: Partial<Record<ViduTask['status'], TaskAction>> = {
  queued: 'cancel',
  failed: 'retry',
  cancelled: 'retry',
};

interface WorkbenchTaskProps {
  task: ViduTask;
  busy: boolean;
  onAction(action: TaskAction): void;
}

export function WorkbenchTask({ task, busy, onAction }: WorkbenchTaskProps) {
  const { t } = useTranslation('viduVideo');
  const action = ACTION_BY_STATUS[task.status];
  const prompts = task.result?.prompts ?? [];
  const footer = (
    <>
      <span>{creationTime(task)}</span>
      {action && (
        <button
          type="button"
          className="button button--small"
          disabled={busy}
          onClick={() => onAction(action)}
        >
          {t(action)}
        </button>
      )}
    </>
  );

  // The note on returned points needs both an error message and the status `failed`, so a
  // cancelled task with a message doesn't get it.
  return (
    <TaskCard
      task={task}
      title={modeLabel(task.mode)}
      subtitle={task.model ? modelLabel(task.model) : t('no_model')}
      footer={footer}
    >
      {prompts.length > 0 && (
        <dl className="vidu-prompts">
          {prompts.map((entry, index) => (
            <div key={index}>
              <dt>{entry.type || 'prompt'}</dt>
              <dd>{entry.content || entry.prompt}</dd>
            </div>
          ))}
        </dl>
      )}
      {task.error_message && (
        <p className="error-box">
          {friendlyErrorMessage(task.error_message, t('status_failed'))}
          {task.status === 'failed' && ` · ${t('points_returned')}`}
        </p>
      )}
    </TaskCard>
  );
}
