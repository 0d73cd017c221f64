import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import type { Prices } from '../controls/usePrices';
import { scriptGenerationInFlight } from '../store/selectors';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { retryScriptImage } from './actions/retryScriptImage';
import { openScript } from './actions/scriptEditor';
import { MvScriptCard } from './MvScriptCard';
import { MvScriptDetailDialog } from './MvScriptDetailDialog';
import { pendingScriptPlaceholders, withTones } from './shownScripts';

/** The cards of the scripts, and the detail dialog of the open one. */
export function ScriptList({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const cells = useCells(
    'generatedScripts',
    'selectedScript',
    'retryingScriptIds',
    'openScriptId',
    'aspectRatio',
    'scriptImageModel',
  );
  const branches = useWorkspaceState((state) => state.project?.branches);
  const inFlight = useWorkspaceState(scriptGenerationInFlight);
  const held = cells.generatedScripts;
  const scripts = useMemo(
    () => withTones(held.length === 0 && inFlight ? pendingScriptPlaceholders() : held),
    [held, inFlight],
  );
  const images = useMvProxiedImages(scripts);
  const portrait = cells.aspectRatio === '9:16';
  const open = scripts.find(({ id }) => id === cells.openScriptId);

  if (scripts.length === 0) return <p className="mv-step-notice">{t('script_empty_generate_first')}</p>;
  return (
    <div className="mv-script-list">
      {scripts.map((script, index) => (
        <MvScriptCard
          key={script.id}
          script={script}
          position={index + 1}
          branch={branches?.find(({ scriptId }) => scriptId === script.id)}
          images={images}
          portrait={portrait}
          selected={script.id === cells.selectedScript}
          retrying={cells.retryingScriptIds.includes(script.id)}
          retryPrice={prices.ofImages('image.develop.generate', cells.scriptImageModel)}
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
