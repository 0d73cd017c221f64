import { useTranslation } from 'react-i18next';
import { PopupMenu } from '@/components/controls/PopupMenu';
import { formatDeviceTime } from '@/lib/calendar/formatDeviceTime';
import type { MvProject } from '@/services/mv/model/project/project';
import { MV_STEPS } from '@/services/mv/model/project/steps';
import { LANGUAGES, uiLanguage } from '@/texts/languages';
import './ProjectCard.css';

const formatUpdatedAt = (updatedAt: string, language: string): string =>
  formatDeviceTime(updatedAt, LANGUAGES[uiLanguage(language)].locale, {
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });

interface ProjectCardProps {
  project: MvProject;
  onOpen: () => void;
  onPublish: () => void;
  onDelete: () => void;
}

export function ProjectCard({ project, onOpen, onPublish, onDelete }: ProjectCardProps) {
  const { t, i18n } = useTranslation('aiMvVideo');
  const step = MV_STEPS.find(({ id }) => id === project.currentStep) ?? MV_STEPS[0];
  const facts = [
    [t('project_step_label'), t(step.titleKey)],
    [t('project_song_label'), project.songTitle || t('not_selected')],
    [t('project_ratio_label'), project.ratio || t('not_selected')],
    [t('project_updated_label'), formatUpdatedAt(project.updatedAt, i18n.language) || t('unknown')],
  ];
  const actions = [
    { label: t('project_publish'), run: onPublish },
    { label: t('project_delete'), run: onDelete, className: 'danger' },
  ];

  return (
    <li className="ai-mv-project-card">
      <div className="ai-mv-project-head">
        <button type="button" className="ai-mv-project-open" dir="auto" onClick={onOpen}>
          {project.name}
        </button>
        <span className="ai-mv-project-status" data-status={project.status}>
          {t(project.status === 'published' ? 'project_status_published' : 'project_status_active')}
        </span>
        <PopupMenu
          className="ai-mv-project-settings"
          menuClassName="ai-mv-project-menu"
          trigger={{ className: 'icon-button', 'aria-label': t('project_menu'), children: '⋯' }}
        >
          {(close) =>
            actions.map(({ label, run, className }) => (
              <button
                key={label}
                type="button"
                role="menuitem"
                className={className}
                onClick={() => {
                  close();
                  run();
                }}
              >
                {label}
              </button>
            ))
          }
        </PopupMenu>
      </div>
      <p className="ai-mv-project-description" dir="auto">
        {project.description}
      </p>
      <dl className="ai-mv-project-facts">
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </li>
  );
}
