import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { useStagedCount } from '@/lib/react/useStagedCount';
import { formatDurationMs } from '@/services/mv/model/formatters';
import { SCRIPT_COUNT } from '@/services/mv/model/generation/script';
import { CharacterSection } from '../characters/CharacterSection';
import { ActionButton } from '../controls/ActionButton';
import { StepHeading } from '../controls/StepSection';
import { type Prices, usePrices } from '../controls/usePrices';
import { MvProductionPlanner } from '../production/MvProductionPlanner';
import { MvScenePlanner } from '../scenes/MvScenePlanner';
import {
  characterGenerationPending,
  hasPendingScriptImages,
  scriptLoading,
  scriptPageInteractionDisabled,
  scriptPageLocked,
  selectedScriptRecord,
  songDurationMs,
} from '../store/selectors';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { ScriptList } from './ScriptList';
import { StoryboardEntry } from './StoryboardEntry';
import './AiMvScriptStep.css';

/**
 * The second step. Each section subscribes to its own slice of the store, so that dragging in one doesn't
 * render the others.
 */
export function AiMvScriptStep() {
  const { t } = useTranslation('aiMvVideo');
  const prices = usePrices();
  const { locked, loading, error, durationMs, selected } = useWorkspaceState((state) => ({
    locked: scriptPageLocked(state),
    loading: scriptLoading(state),
    error: state.scriptError,
    durationMs: songDurationMs(state),
    selected: selectedScriptRecord(state),
  }));

  return (
    <div className="mv-script-step">
      <StepHeading as="h2" number={1} title={t('step_script')} />
      <div className={locked ? 'mv-script-form is-locked' : 'mv-script-form'}>
        <p className="mv-script-duration">
          {t('song_duration')} <strong>{formatDurationMs(durationMs, t('duration_loading'))}</strong>
        </p>
        <p className="mv-step-note">{t('script_image_style_notice')}</p>
        <ErrorLine text={error} />
        {loading && (
          <p className="mv-step-notice" role="status">
            {t('script_generating_hint')}
          </p>
        )}
        <ScriptList />
        <RecreateRow prices={prices} />
        <div className="mv-script-summary">
          <small className="ai-mv-kicker">{t('selected_script_summary_kicker')}</small>
          <h3>{selected?.title ?? t('selected_script_empty_title')}</h3>
          {selected && (
            <>
              <p>{selected.summary}</p>
              <p className="mv-step-note">{t('script_purpose_text')}</p>
            </>
          )}
        </div>
        <LowerSections hasScript={Boolean(selected)} prices={prices} />
      </div>
      {locked && <p className="mv-step-notice">{t('mv_page_locked_notice')}</p>}
    </div>
  );
}

/** These sections are below the fold, so they are rendered after the first paint, one for each frame. */
function LowerSections({ hasScript, prices }: { hasScript: boolean; prices: Prices }) {
  const sections = [
    hasScript && <MvProductionPlanner key="segments" />,
    <CharacterSection key="characters" prices={prices} />,
    <MvScenePlanner key="scenes" prices={prices} />,
    <StoryboardEntry key="storyboards" prices={prices} />,
  ];
  return sections.slice(0, useStagedCount(sections.length, 0, 1));
}

function RecreateRow({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { isShown, model, loading, disabled, awaitsImages } = useWorkspaceState((state) => ({
    isShown: state.generatedScripts.length === SCRIPT_COUNT,
    model: state.scriptImageModel,
    loading: scriptLoading(state),
    disabled: scriptPageInteractionDisabled(state),
    awaitsImages: hasPendingScriptImages(state) || characterGenerationPending(state),
  }));
  if (!isShown) return null;

  return (
    <>
      <MvImageModelSelect
        value={model}
        disabled={disabled}
        onChange={(scriptImageModel) => workspace.set({ scriptImageModel })}
      />
      <ActionButton
        price={prices.ofAction('mv.script.regenerate')}
        disabled={disabled || awaitsImages}
        onClick={() => workspace.set({ scriptConfirmation: 'recreate' })}
      >
        {t(loading ? 'generating_mv_scripts' : 'recreate_mv_scripts')}
      </ActionButton>
    </>
  );
}
