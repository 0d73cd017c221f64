import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { isScriptPending } from '@/services/mv/model/generation/script';
import type { MvProjectBranch } from '@/services/mv/model/project/project';
import { openBranchProgress, scriptGenerationInFlight } from '../store/selectors';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { retryScriptImage } from './actions/retryScriptImage';
import { openScript } from './actions/scriptEditor';
import { MvScriptCard } from './MvScriptCard';
import { MvScriptDetailDialog } from './MvScriptDetailDialog';
import { type ShownScript, withPlaceholders, withTones } from './shownScripts';

/** The cards of the scripts, and the detail dialog of the open one. */
export function ScriptList() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const cells = useCells(
    'generatedScripts',
    'selectedScript',
    'retryingScriptIds',
    'openScriptId',
    'aspectRatio',
  );
  const branches = useWorkspaceState((state) => state.project?.branches);
  const progress = useWorkspaceState(openBranchProgress);
  const inFlight = useWorkspaceState(scriptGenerationInFlight);
  const held = cells.generatedScripts;
  const scripts = useMemo(() => withTones(inFlight ? withPlaceholders(held) : held), [held, inFlight]);
  const images = useMvProxiedImages(scripts);
  const portrait = cells.aspectRatio === '9:16';
  const open = scripts.find(({ id }) => id === cells.openScriptId);

  function branchOf(script: ShownScript): MvProjectBranch | undefined {
    const branch = isScriptPending(script)
      ? undefined
      : branches?.find(({ scriptId }) => scriptId === script.id);
    return branch && { ...branch, ...(branch.id === progress.id && progress) };
  }

  if (scripts.length === 0) return <p className="mv-step-notice">{t('script_empty_generate_first')}</p>;
  return (
    <div className="mv-script-list">
      {scripts.map((script, index) => (
        <MvScriptCard
          key={script.id}
          script={script}
          position={index + 1}
          branch={branchOf(script)}
          images={images}
          portrait={portrait}
          selected={script.id === cells.selectedScript}
          retrying={cells.retryingScriptIds.includes(script.id)}
          onOpen={() => openScript(workspace, script)}
          onRetryImage={() => retryScriptImage(workspace, script)}
        />
      ))}
      {open && (
        <MvScriptDetailDialog script={open} stillUrl={images.displayUrls[open.id]} portrait={portrait} />
      )}
    </div>
  );
}
