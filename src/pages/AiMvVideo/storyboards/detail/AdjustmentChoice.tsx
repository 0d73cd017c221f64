/*
 * Shows a confirmation dialog while showAdjustmentChoice is set and there is an edit draft. The
 * presence of a version editor decides its form: with one, the user confirms rendering the edited
 * version; without one, the user picks an image model and saves the storyboard with or without new
 * frames. The edit isn't passed in but read from the workspace, where the editor and the card also
 * change it. Errors and the busy state come from there too, so a failed attempt can be shown
 * inside the dialog.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { ActionButton } from '../../controls/ActionButton';
import { ChoiceDialog } from '../../controls/ChoiceDialog';
import { useCells, useWorkspace } from '../../store/useWorkspace';
import { submitVersionDraft } from '../../versions/versionEditor';
import { adjustStoryboard } from '../actions/adjustStoryboard';
import { canSubmitVersion } from '../renderChecks';
import type { ShotPrices } from '../useShotPrices';

/**
 * Each entry holds the title key and then the message key. The names 'replace' and 'create' have
 * to match the version editor's operations, because they are looked up directly; 'textEdit' stands
 * for an edit without a version editor.
 */
const TEXTS = {
  replace: ['storyboard_video_replace_confirm_title', 'storyboard_video_replace_confirm_message'],
  create: ['storyboard_video_version_confirm_title', 'storyboard_video_version_confirm_message'],
  textEdit: ['storyboard_change_confirm_title', 'storyboard_change_confirm_message'],
} as const;

/** Asks whether to save an edited storyboard with or without new frames, or to render an edited version. */
export function AdjustmentChoice({ prices }: { prices: ShotPrices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const {
    editDraft: edited,
    versionEditor,
    storyboardEditBusy: isBusy,
    ...cells
  } = useCells(
    'showAdjustmentChoice',
    'editDraft',
    'versionEditor',
    'storyboardEditBusy',
    'storyboardEditError',
    'storyboardImageModel',
    'videoModels',
  );
  // The flag alone isn't enough: the prices and both kinds of submission need a draft.
  if (!cells.showAdjustmentChoice || !edited) return null;

  const [titleKey, messageKey] = TEXTS[versionEditor?.context.operation ?? 'textEdit'];
  // Only hides the dialog. The draft and the version editor stay, so the user returns to the edit
  // with nothing lost.
  const close = () => workspace.set({ showAdjustmentChoice: false });
  // Both save buttons hand over the same draft and differ only in whether the frames are drawn
  // again.
  const save = (regenerateImage: boolean) =>
    adjustStoryboard(workspace, edited, { regenerateImage, closeEditor: true });

  // The render button repeats canSubmitVersion with the current models, so it is disabled if the
  // chosen model drops out while the dialog is open. A clip price that isn't known yet is replaced
  // by a text and doesn't block rendering.
  return (
    <ChoiceDialog
      title={t(titleKey)}
      message={t(messageKey, { number: versionEditor?.context.versionNumber })}
      onClose={close}
    >
      {!versionEditor && (
        <MvImageModelSelect
          value={cells.storyboardImageModel}
          disabled={isBusy}
          onChange={(storyboardImageModel) => workspace.set({ storyboardImageModel })}
        />
      )}
      <ErrorLine text={cells.storyboardEditError} />
      {versionEditor ? (
        <>
          <ActionButton disabled={isBusy} onClick={close}>
            {t('cancel')}
          </ActionButton>
          <ActionButton
            primary
            price={prices.ofClips([versionEditor.setting]) || t('video_cost_pending')}
            disabled={isBusy || !canSubmitVersion(edited, versionEditor.setting, cells.videoModels)}
            onClick={() => submitVersionDraft(workspace)}
          >
            {t(isBusy ? 'submitting_video_tasks' : 'regenerate_video')}
          </ActionButton>
        </>
      ) : (
        <>
          <ActionButton disabled={isBusy} onClick={() => save(false)}>
            {t('save_content_only')}
          </ActionButton>
          <ActionButton primary price={prices.ofFrames(edited)} disabled={isBusy} onClick={() => save(true)}>
            {t(isBusy ? 'adjusting_storyboard' : 'regenerate_storyboard_frames')}
          </ActionButton>
        </>
      )}
    </ChoiceDialog>
  );
}
