/*
 * Arranges the form in which a song, its lyrics, the creative direction, the visual style, the
 * ratio and an image model are chosen before scripts are generated. The props are handed down to
 * the sections, and each change goes back to the parent through a callback, so a control shows a
 * new value only after the parent has passed it in. Two conditions block input: the page lock, and
 * a running script generation, which blocks fewer controls. The status of the audio analysis can
 * appear twice, in the song panel and in the footer, both times from the same props.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import type { ImageQueue } from '@/services/media/model/imageQueues';
import { useActionPrice } from '@/services/membership/useActionPrice';
import type { MvAspectRatio } from '@/services/mv/model/aspectRatios';
import type { MvMusicMode } from '@/services/mv/model/plans/productionOptions';
import { ActionButton } from '../controls/ActionButton';
import { StepHeading, StepSection } from '../controls/StepSection';
import { CreativeDirection, type CreativeDirectionProps } from './CreativeDirection';
import { LyricsModule, type LyricsModuleProps } from './LyricsModule';
import { RatioPicker } from './RatioPicker';
import { SongAnalysis, type SongAnalysisProps } from './SongAnalysis';
import { AudioStatus, SongPanel, type SongPanelProps } from './SongPanel';
import { MvVisualStyleSelector } from './visualStyles/MvVisualStyleSelector';
import './AiMvSongStep.css';

/**
 * Joins the props of the sections, so that the whole object can be spread into each of them. A
 * prop that several sections declare, such as `songPageLocked`, must have the same type in all of
 * them.
 */
export interface AiMvSongStepProps
  extends SongPanelProps,
    LyricsModuleProps,
    SongAnalysisProps,
    CreativeDirectionProps {
  musicMode: MvMusicMode;
  /**
   * The order matters: the ids fill the script slots one after the other, and in single style mode
   * the first id fills them all.
   */
  selectedStyleIds: readonly string[];
  /**
   * Excludes `aiCreateVisualStyle` on screen. The selector takes care of that, so a parent that
   * merely stores both flags is enough.
   */
  singleVisualStyle: boolean;
  aiCreateVisualStyle: boolean;
  /** Empty until chosen. */
  selectedRatio: string;
  scriptImageModel: string;
  /**
   * A translated text and not a code. The footer compares it with the current text of
   * `err_music_reference_required`, so it must come from that key in the same language for the
   * analysis status to appear there.
   */
  scriptError: string;
  scriptLoading: boolean;
  /**
   * Adds to the page lock. A running script generation doesn't disable the reset by itself, so a
   * parent that wants this has to set the flag.
   */
  isWorkflowResetDisabled: boolean;
  onMusicModeChange(mode: MvMusicMode): void;
  onVisualStyleIdsChange(ids: string[]): void;
  onSingleVisualStyleChange(on: boolean): void;
  onAiCreateVisualStyleChange(on: boolean): void;
  onRatioChange(ratio: MvAspectRatio): void;
  onScriptImageModelChange(name: ImageQueue): void;
  onResetWorkflow(): void;
  onGenerateScripts(): void;
}

/**
 * The order is that of the buttons. Each value is also the end of a translation key, such as
 * `music_mode_vocal`, so a new mode needs a text as well.
 */
const MUSIC_MODES = ['vocal', 'instrumental'] as const;

/** Step 1 of an MV project, as a view without state: everything comes from its props. */
export function AiMvSongStep(props: AiMvSongStepProps) {
  const { t } = useTranslation('aiMvVideo');
  // Both prices are read here on each render, since hooks can't depend on a condition, although
  // the analysis button exists only with a song.
  const analysisPrice = useActionPrice('mv.audio.analyze');
  const scriptPrice = useActionPrice('mv.script.generate');
  const { song, musicMode, scriptLoading, songPageLocked: locked } = props;
  // Blocks the style selector, the image model and the generate button. The music mode, the ratio
  // and the other sections follow the lock alone and can still be changed while scripts are
  // generated.
  const isBusy = locked || scriptLoading;

  // Lyrics need a song and the vocal mode, the song analysis just a song. `LyricsModule` gets
  // `song` again after the spread, because the check has ruled out null there, which the spread
  // props don't express. The generate button is disabled by the lock, a running generation, an
  // upload and lyrics recognition, but not by a missing song or ratio: a refusal for such a reason
  // has to come back as `scriptError`.
  return (
    <section className="mv-song-step">
      <StepHeading as="h2" number={1} title={t('step_song')} />
      {locked && <p className="mv-step-notice">{t('song_page_locked_notice')}</p>}

      <div className={`mv-song-form${locked ? ' is-locked' : ''}`}>
        <fieldset className="mv-step-switch" aria-label={t('music_mode_label')} disabled={locked}>
          {MUSIC_MODES.map((mode) => (
            <button
              key={mode}
              type="button"
              aria-pressed={mode === musicMode}
              onClick={() => props.onMusicModeChange(mode)}
            >
              {t(`music_mode_${mode}`)}
            </button>
          ))}
        </fieldset>

        <SongPanel {...props}>
          {song && musicMode === 'vocal' && <LyricsModule {...props} song={song} />}
          {song && <SongAnalysis {...props} price={analysisPrice} />}
        </SongPanel>

        <StepSection number={2} title={t('creative_direction')} note={t('choose_mv_type')}>
          <CreativeDirection {...props} />
        </StepSection>

        <StepSection number={3} title={t('visual_style_title')}>
          <MvVisualStyleSelector
            selectedStyleIds={props.selectedStyleIds}
            singleVisualStyle={props.singleVisualStyle}
            aiCreateVisualStyle={props.aiCreateVisualStyle}
            disabled={isBusy}
            onChange={props.onVisualStyleIdsChange}
            onSingleVisualStyleChange={props.onSingleVisualStyleChange}
            onAiCreateVisualStyleChange={props.onAiCreateVisualStyleChange}
          />
        </StepSection>

        <StepSection number={4} title={t('ratio_title')}>
          <RatioPicker value={props.selectedRatio} disabled={locked} onChange={props.onRatioChange} />
        </StepSection>

        <MvImageModelSelect
          value={props.scriptImageModel}
          disabled={isBusy}
          onChange={props.onScriptImageModelChange}
        />

        <footer className="mv-step-section">
          <ErrorLine reveal text={props.scriptError} />
          {/* The error says that the analysis is missing. Its status and retry button are repeated here,
              because they are far up the page. */}
          {song && props.scriptError === t('err_music_reference_required') && <AudioStatus {...props} />}
          {scriptLoading && (
            <p className="mv-song-status is-running" role="status">
              {t('script_generating_hint')}
            </p>
          )}
          <div className="mv-song-actions">
            <button
              type="button"
              className="button"
              disabled={locked || props.isWorkflowResetDisabled}
              onClick={() => props.onResetWorkflow()}
            >
              {t('reset_workflow')}
            </button>
            <ActionButton
              primary
              price={scriptPrice}
              aria-label={t('aria_generate_script')}
              disabled={isBusy || props.uploading || props.lyricsRecognizing}
              onClick={() => props.onGenerateScripts()}
            >
              {t(scriptLoading ? 'generating_mv_scripts' : 'generate_mv_scripts')}
            </ActionButton>
          </div>
          <p className="mv-step-note">{t('mv_script_cost_hint')}</p>
        </footer>
      </div>
    </section>
  );
}
