import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { imageLoadingProps } from '@/features/mv/imageLoading';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { ActionButton } from '../controls/ActionButton';
import { DetailDialog } from '../controls/DetailDialog';
import { ImageStateBadge } from '../controls/ImageStatus';
import { OriginalImageViewer } from '../frame/OriginalImageViewer';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { enterScriptBranch } from './actions/enterScriptBranch';
import { closeScript, hasSecondLead, isScriptEdited, startEditingScript } from './actions/scriptEditor';
import { STILL_GENERATION_TEXTS } from './MvScriptCard';
import { ScriptEditForm } from './ScriptEditForm';
import { ScriptText } from './ScriptText';
import type { ShownScript } from './shownScripts';
import './MvScriptDetailDialog.css';

interface MvScriptDetailDialogProps {
  script: ShownScript;
  stillUrl: string | undefined;
  portrait: boolean;
}

export function MvScriptDetailDialog({ script, stillUrl, portrait }: MvScriptDetailDialogProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const {
    scriptEditDraft,
    adjustmentLoading: adjusting,
    branchSwitching: switching,
    ...cells
  } = useCells(
    'scriptEditDraft',
    'adjustmentLoading',
    'adjustmentError',
    'branchSwitching',
    'selectedScript',
    'scriptError',
  );
  const [isExpanded, setExpanded] = useState(false);
  const draft = scriptEditDraft?.id === script.id ? scriptEditDraft : null;
  const enterLabel = script.id === cells.selectedScript ? 'branch_current' : 'branch_enter';
  // The dialog covers the page's own error line, which shows a failed branch switch.
  const error = draft ? cells.adjustmentError : cells.scriptError;
  const actions = (
    <>
      <ActionButton
        small
        disabled={adjusting || switching}
        onClick={() =>
          draft ? workspace.set({ adjustmentChoiceOpen: true }) : startEditingScript(workspace, script)
        }
      >
        {t(draft ? 'confirm_adjust_script' : 'adjust_script')}
      </ActionButton>
      <ActionButton
        small
        primary
        disabled={Boolean(draft) || adjusting || switching}
        onClick={() => enterScriptBranch(workspace, script.id)}
      >
        {t(switching ? 'branch_switching' : enterLabel)}
      </ActionButton>
    </>
  );

  return (
    <DetailDialog
      label={script.title}
      portrait={portrait}
      hasUnsavedText={draft !== null && !adjusting && isScriptEdited(draft, script)}
      error={error}
      onClose={() => closeScript(workspace)}
      actions={actions}
    >
      <div className="mv-card-media mv-script-detail-still">
        <button
          type="button"
          className="mv-card-zoom"
          aria-label={t('view_original_image')}
          disabled={!stillUrl}
          onClick={() => setExpanded(true)}
        >
          <MvSceneImage {...imageLoadingProps(true)} large tone={script.tone} src={stillUrl} />
        </button>
        {script.image_status !== 'ready' && (
          <ImageStateBadge state={script.image_status} texts={STILL_GENERATION_TEXTS} />
        )}
      </div>
      <small className="ai-mv-kicker">{t('script_preview')}</small>
      {draft ? (
        <ScriptEditForm draft={draft} showsSecondLead={hasSecondLead(script)} disabled={adjusting} />
      ) : (
        <ScriptText script={script} />
      )}
      {isExpanded && <OriginalImageViewer item={script} onClose={() => setExpanded(false)} />}
    </DetailDialog>
  );
}
