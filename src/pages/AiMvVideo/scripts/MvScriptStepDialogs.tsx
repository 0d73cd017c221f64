import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { labelWithPointsCost } from '@/services/membership/prices';
import { ActionButton } from '../controls/ActionButton';
import { ChoiceDialog } from '../controls/ChoiceDialog';
import { type Prices, usePrices } from '../controls/usePrices';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { generateScripts, withStoryboardsToLose } from './actions/generateScripts';
import { adjustScript } from './actions/scriptEditor';

const CONFIRMATIONS = {
  generate: { label: 'generate_mv_scripts', action: 'mv.script.generate' },
  recreate: { label: 'recreate_mv_scripts', action: 'mv.script.regenerate' },
} as const;

/** Mounted on every step, since script generation is also started from the first. */
export function MvScriptStepDialogs() {
  const prices = usePrices();
  const { confirmation, isChoosing } = useWorkspaceState((state) => ({
    confirmation: state.scriptConfirmation,
    isChoosing: state.adjustmentChoiceOpen && state.scriptEditDraft !== null,
  }));
  return (
    <>
      {confirmation && <GenerationConfirmation {...CONFIRMATIONS[confirmation]} prices={prices} />}
      {isChoosing && <AdjustmentChoice prices={prices} />}
    </>
  );
}

type Confirmation = (typeof CONFIRMATIONS)[keyof typeof CONFIRMATIONS];

function GenerationConfirmation({ label, action, prices }: Confirmation & { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const question = t(`${label}_confirm_message`);
  const message = useWorkspaceState((state) => withStoryboardsToLose(question, state));
  const close = () => workspace.set({ scriptConfirmation: '' });
  return (
    <ConfirmDialog
      open
      title={t(`${label}_confirm_title`)}
      message={message}
      warning=""
      confirmLabel={labelWithPointsCost(t(label), prices.ofAction(action))}
      cancelLabel={t('cancel')}
      onCancel={close}
      onConfirm={() => {
        close();
        void generateScripts(workspace);
      }}
    />
  );
}

function AdjustmentChoice({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const {
    adjustmentLoading: adjusting,
    adjustmentError,
    scriptImageModel: model,
  } = useCells('adjustmentLoading', 'adjustmentError', 'scriptImageModel');
  const { discarded, isStillFailed } = useWorkspaceState((state) => ({
    discarded: state.scriptEditDraft?.id === state.selectedScript ? state.storyboards.length : 0,
    isStillFailed: state.scriptEditDraft?.image_status === 'failed',
  }));
  return (
    <ChoiceDialog
      title={t('script_change_confirm_title')}
      message={t('script_change_confirm_message')}
      onClose={() => workspace.set({ adjustmentChoiceOpen: false })}
    >
      {discarded > 0 && (
        <p className="mv-step-notice">{t('script_change_discards_storyboards', { count: discarded })}</p>
      )}
      <MvImageModelSelect
        value={model}
        disabled={adjusting}
        onChange={(scriptImageModel) => workspace.set({ scriptImageModel })}
      />
      <ErrorLine text={adjustmentError} />
      <ActionButton disabled={adjusting} onClick={() => adjustScript(workspace, false)}>
        {t('save_content_only')}
      </ActionButton>
      <ActionButton primary disabled={adjusting} onClick={() => adjustScript(workspace, true)}>
        {adjusting
          ? t('adjusting_script')
          : labelWithPointsCost(
              t('regenerate_script_image'),
              isStillFailed ? '' : prices.ofImages('image.develop.generate', model),
            )}
      </ActionButton>
    </ChoiceDialog>
  );
}
