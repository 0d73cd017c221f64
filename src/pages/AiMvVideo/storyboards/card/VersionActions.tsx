/*
 * Shows one of two button pairs, depending on whether the view carries an open version edit.
 * Without an edit, the buttons open the version editor on the shown version, either to replace it
 * or to create a new one. With an edit, the first button saves until the edit matches its stored
 * draft and then closes the editor. The second button renders nothing by itself: it sets
 * showAdjustmentChoice, and AdjustmentChoice submits after the user confirms.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import { ActionButton } from '../../controls/ActionButton';
import { useWorkspace } from '../../store/useWorkspace';
import { closeVersionEditor, openVersionEditor, requestVersionSave } from '../../versions/versionEditor';
import { hasRequiredTexts } from '../renderChecks';
import type { CardView } from './cardView';

/** The buttons of a shot that has a video: to edit the shown version, or to save or render the open edit. */
export function VersionActions({ view }: { view: CardView }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { storyboard, version, edit, isSubmitting } = view;

  if (edit) {
    // isSaved turns false again once the edit differs from its draft, so this button switches back
    // from closing to saving. Saving needs a title and a final text that aren't blank; going back
    // needs neither.
    const finishLabel = t(edit.isSaved ? 'back' : 'save_modifications');
    return (
      <div className="mv-shot-card-pairs">
        <ActionButton
          small
          aria-label={finishLabel}
          disabled={edit.isBusy || (!edit.isSaved && !hasRequiredTexts(edit.storyboard))}
          onClick={() => (edit.isSaved ? closeVersionEditor(workspace) : requestVersionSave(workspace))}
        >
          {finishLabel}
        </ActionButton>
        <ActionButton
          small
          primary
          disabled={!edit.isSaved || !edit.canRender || edit.isBusy}
          onClick={() => workspace.set({ showAdjustmentChoice: true })}
        >
          {t('regenerate_video')}
        </ActionButton>
        {edit.isSaved && (
          <p className="mv-shot-card-note" role="status">
            {t('storyboard_version_draft_saved')}
          </p>
        )}
        <ErrorLine text={edit.error} />
      </div>
    );
  }
  // This comes after the edit branch, so an open edit keeps its buttons even while the
  // storyboard's image isn't ready.
  if (!version || !hasReadyImage(storyboard)) return null;
  return (
    <div className="mv-shot-card-pairs">
      <ActionButton
        small
        disabled={isSubmitting}
        onClick={() => openVersionEditor(workspace, storyboard, version, 'replace')}
      >
        {t('modify_storyboard_regenerate_video')}
      </ActionButton>
      <ActionButton
        small
        disabled={isSubmitting}
        onClick={() => openVersionEditor(workspace, storyboard, version, 'create')}
      >
        {t('create_storyboard_version')}
      </ActionButton>
    </div>
  );
}
