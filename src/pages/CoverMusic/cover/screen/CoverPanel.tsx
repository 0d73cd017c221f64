/*
 * Lays out the cover page from top to bottom and decides from the store which parts appear. The
 * source and mode sections are always there, while the other parts depend on the job slots and on
 * the form. The generate controls are drawn in one place at a time: below the configuration while
 * there is no result, and inside the result card afterwards. Both cancel buttons call
 * cancelCoverJob with the name of the slot they stop.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { ResultAudio } from '@/features/audioTools/ResultAudio';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicGeneratingOverlay } from '@/features/generation/MusicGeneratingOverlay';
import { Guide } from '../../layout/Guide';
import { canEditLyrics, isConfiguring } from '../form/engines';
import { useActions, useCover, useField } from '../store/hooks';
import { ConfigSection } from './ConfigSection';
import { GenerateControls } from './GenerateControls';
import { LyricsSection } from './LyricsSection';
import { ModeSection } from './ModeSection';
import { PreprocessingCard } from './PreprocessingCard';
import { SourceSection } from './SourceSection';
import './CoverPanel.css';

/**
 * The number continues the steps above. LyricsSection carries 04, so in two-step mode the result
 * is 05, and in one-step mode it follows step 03 as 04. The useField call inside the markup runs
 * on every render, as a hook must.
 */
function ResultSection({ url }: { url: string }) {
  const { t } = useTranslation('coverMusic');
  const { t: musicText } = useTranslation('music');
  return (
    <ToolCard number={useField('coverMode') === 'two_step' ? '05' : '04'} title={t('result_title')}>
      <ResultAudio src={url} name={t('result_title')} />
      <p className="cm-result-note">{musicText('vault_guide')}</p>
      <GenerateControls label={t('cta_regenerate')} />
    </ToolCard>
  );
}

/** Makes a cover of a reference song. */
export function CoverPanel() {
  const { t } = useTranslation('coverMusic');
  const { cancelCoverJob } = useActions();
  // Only whether a run holds the slot matters here, not the run itself.
  const isPreprocessing = useCover(({ preprocessing }) => preprocessing !== null);
  const isGenerating = useCover(({ generating }) => generating !== null);
  const isOverdue = useCover((state) => state.isOverdue);
  // Also rendered under the overlay: without it the page would shrink, and lose its place far
  // above the result.
  const showsConfig = useCover(({ form }) => isConfiguring(form));
  // Takes effect only together with showsConfig, since the lyrics are nested inside that block.
  const showsLyrics = useCover(({ form }) => canEditLyrics(form));
  const error = useCover(({ generationError }) => generationError);
  // An empty address means there is no result. Ordering another cover doesn't clear the field, so
  // the earlier result stays on the page until takeCover replaces it.
  const resultUrl = useField('resultAudioUrl');

  return (
    <>
      <Guide title={t('tab_cover')} text={t('cover_guide')} />
      <SourceSection />
      <ModeSection />
      {isPreprocessing && <PreprocessingCard onCancel={() => cancelCoverJob('preprocessing')} />}
      {showsConfig && (
        <>
          <ConfigSection />
          {showsLyrics && <LyricsSection />}
          {!resultUrl && <GenerateControls label={t('cta_generate')} />}
        </>
      )}
      <MusicGeneratingOverlay
        visible={isGenerating}
        status={isOverdue ? 'overdue' : 'generating'}
        onCancel={() => cancelCoverJob('generating')}
      />
      {!isGenerating && <ErrorLine text={error} reveal />}
      {resultUrl && <ResultSection url={resultUrl} />}
    </>
  );
}
