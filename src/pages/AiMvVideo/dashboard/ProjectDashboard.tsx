import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { onWake } from '@/lib/dom/wakeEvents';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import type { MvProject } from '@/services/mv/model/project/project';
import { PageError } from '../frame/PageError';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { CreateProjectDialog } from './CreateProjectDialog';
import { EntryCards } from './EntryCards';
import { ProjectCard } from './ProjectCard';
import { createProject, deleteProject, loadProjects, openProject, publishProject } from './projectList';
import './ProjectDashboard.css';

function ProjectRail({ onDelete }: { onDelete(project: MvProject): void }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { projects, projectsLoading, projectsFailed } = useCells(
    'projects',
    'projectsLoading',
    'projectsFailed',
  );
  const retry = () => loadProjects(workspace);
  // Another device may have changed the list.
  useEffect(() => onWake(['online', 'visible'], () => void loadProjects(workspace)), [workspace]);

  if (projectsLoading || projects.length === 0) {
    return projectsFailed && !projectsLoading ? (
      <LoadFailed small text={t('project_load_error')} onRetry={retry} />
    ) : (
      <p className="ai-mv-projects-empty ai-mv-hint" role="status">
        {t(projectsLoading ? 'project_loading' : 'projects_empty')}
      </p>
    );
  }
  return (
    <ul {...mouseScroll} className="ai-mv-project-rail">
      {projects.map((project) => (
        <ProjectCard
          key={project.id}
          project={project}
          onOpen={() => void openProject(workspace, project)}
          onPublish={() => void publishProject(workspace, project)}
          onDelete={() => onDelete(project)}
        />
      ))}
    </ul>
  );
}

export function ProjectDashboard() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { projects, projectsFailed } = useCells('projects', 'projectsFailed');
  const [isCreating, setCreating] = useState(false);
  const [toDelete, setToDelete] = useState<MvProject | null>(null);

  function confirmDeletion(): void {
    if (toDelete) void deleteProject(workspace, toDelete);
    setToDelete(null);
  }

  return (
    <>
      <div className="ai-mv-dashboard-glow" aria-hidden="true" />
      <header className="ai-mv-dashboard-header">
        <div>
          <p className="ai-mv-kicker">{t('project_nav_kicker')}</p>
          <h1>{t('page_title')}</h1>
        </div>
        <button
          type="button"
          className="button button--small button--primary"
          onClick={() => setCreating(true)}
        >
          {t('new_project')}
        </button>
      </header>
      <PageError />

      <section aria-label={t('created_projects')}>
        <div className="ai-mv-projects-heading">
          <h2>{t('created_projects')}</h2>
          {!projectsFailed && <span>{t('project_count', { count: projects.length })}</span>}
        </div>
        <ProjectRail onDelete={setToDelete} />
      </section>
      <EntryCards />

      {isCreating && (
        <CreateProjectDialog
          onCreate={(form) => createProject(workspace, form)}
          onClose={() => setCreating(false)}
        />
      )}
      <ConfirmDialog
        open={toDelete !== null}
        danger
        title={t('delete_project_title')}
        message={t('delete_project_message', { name: toDelete?.name })}
        confirmLabel={t('project_delete')}
        cancelLabel={t('cancel')}
        onConfirm={confirmDeletion}
        onCancel={() => setToDelete(null)}
      />
    </>
  );
}
