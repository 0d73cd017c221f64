import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { formatDeviceTime } from '@/lib/calendar/formatDeviceTime';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import type { ViduTask } from '@/services/mv/model/vidu';
import './TaskCard.css';

/** In the device's own format; empty if the task has no valid time. */
export function creationTime(task: ViduTask): string {
  return formatDeviceTime(task.created_at);
}

interface TaskCardProps {
  task: ViduTask;
  title: string;
  subtitle: string;
  footer: ReactNode;
  children?: ReactNode;
}

export function TaskCard({ task, title, subtitle, footer, children }: TaskCardProps) {
  const { t } = useTranslation('viduVideo');
  return (
    <article className="vidu-task" aria-label={title}>
      <header aria-live="polite" aria-atomic>
        <div>
          <h3 dir="auto">{title}</h3>
          <p>{subtitle}</p>
        </div>
        <span className="vidu-task-status" data-status={task.status}>
          {t(`status_${task.status}`)}
        </span>
      </header>
      {task.output_url && (
        <div className="vidu-task-video">
          {/* biome-ignore lint/a11y/useMediaCaption: generated videos come without a caption track. */}
          <video
            src={task.output_url}
            aria-label={title}
            controls
            playsInline
            preload="metadata"
            onPlay={(event) => takeAudioFocus(event.currentTarget)}
          />
          <AiContentLabel kind="synthesized" media="video" overlay />
        </div>
      )}
      {children}
      <footer>{footer}</footer>
    </article>
  );
}

export const TaskGrid = ({ children }: { children: ReactNode }) => (
  <div className="vidu-task-grid">{children}</div>
);

export function RefreshButton({ disabled, onClick }: { disabled: boolean; onClick(): void }) {
  const { t } = useTranslation('viduVideo');
  return (
    <button
      type="button"
      className="icon-button vidu-refresh"
      title={t('refresh')}
      aria-label={t('refresh')}
      disabled={disabled}
      onClick={onClick}
    >
      ↻
    </button>
  );
}
