/*
 * Puts together the music generation page, from the choice of mode to the results and the overlay
 * of a running generation. The state lives in a store that the sections read by themselves, so
 * little is passed down as props. The page ties that store to the visit: it begins and ends
 * visits, refreshes the results on return and keeps the recovery loop going.
 */
import { useEffect, useLayoutEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { Choices } from '@/features/generation/Choices';
import { MusicGeneratingOverlay } from '@/features/generation/MusicGeneratingOverlay';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { useBottomNavHeight } from '@/lib/react/useBottomNavHeight';
import { useOnWake } from '@/lib/react/useOnWake';
import { isEnglish } from '@/texts/languages';
import { countProgress } from './run/progress';
import { MessageBanners, ProgressBanner } from './screen/Banners';
import { GenerateBar } from './screen/GenerateBar';
import { ModelSelector } from './screen/ModelSelector';
import { NewCreation } from './screen/NewCreation';
import { ProCards } from './screen/pro/ProCards';
import { ResultList } from './screen/ResultList';
import { SimplePanels } from './screen/SimplePanels';
import { useActions, useField, useMusicPage } from './store/hooks';
import './MusicGenerationPage.css';

const BOTTOM_BAR_PX = 64;

/** Binds the user's store to this visit of the page. */
function useVisit(language: string): void {
  const { beginVisit, endVisit, refreshResults, updateForm, startRecoveryLoop } = useActions();
  // Its value isn't used, only its change: the effect below then runs the cleanup that
  // startRecoveryLoop returned and starts the loop anew.
  const recoveryTrigger = useMusicPage((state) => state.recoveryTrigger);
  // Differs for each navigation, even one to the same path, so arriving again while the page is
  // open ends the visit and begins another.
  const { key } = useLocation();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the player can hand a style to the open page.
  useLayoutEffect(() => {
    // A layout effect runs before this hook's other effects, so the visit has begun before the
    // form is updated and the recovery loop starts. The promise isn't awaited.
    void beginVisit();
    return endVisit;
  }, [beginVisit, endVisit, key]);
  // Catches up on results that changed while the user was away from the page.
  useOnWake(PAGE_RETURN, refreshResults);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the vocal language follows the interface's.
  useEffect(() => updateForm({}), [updateForm, language]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the trigger restarts the loop.
  useEffect(() => startRecoveryLoop(), [startRecoveryLoop, recoveryTrigger]);
}

/**
 * Separate from the page, so that each change of progress or status renders only the overlay.
 */
function RunOverlay() {
  const { cancelGeneration } = useActions();
  const generating = useMusicPage((state) => state.generating);
  const status = useMusicPage((state) => state.overlayStatus);
  const progress = useMusicPage((state) => state.progress);
  // Progress can be missing, which counts as an empty record. The overlay shows the count only for
  // more than one item, such as 1/2.
  const { completed, total } = countProgress(progress ?? {});

  useEffect(() => {
    // The question before leaving is wanted only during a generation; the cleanup removes it as
    // soon as that ends.
    if (!generating) return;
    function askBeforeLeaving(event: BeforeUnloadEvent): void {
      event.preventDefault();
      // Chrome before 119 asks only when this is set.
      event.returnValue = true;
    }
    window.addEventListener('beforeunload', askBeforeLeaving);
    return () => window.removeEventListener('beforeunload', askBeforeLeaving);
  }, [generating]);

  return (
    <MusicGeneratingOverlay
      visible={generating}
      status={status}
      finished={total > 1 ? `${completed}/${total}` : undefined}
      onCancel={cancelGeneration}
    />
  );
}

export default function MusicGenerationPage() {
  const { t, i18n } = useTranslation('music');
  const { switchCreationMode } = useActions();
  // Selects which form is mounted. Switching unmounts the other one, so what must survive a switch
  // belongs in the store and not in a component's state.
  const mode = useField('creationMode');
  // Serves as the key of the pro form: a new count mounts it afresh and so clears the local state
  // of its cards.
  const creationCount = useMusicPage((state) => state.creationCount);
  useVisit(i18n.language);
  useBottomNavHeight(BOTTOM_BAR_PX);

  return (
    <main className="tool-page vm-page" data-english={isEnglish(i18n.language)}>
      <header className="vm-title">
        <h1>
          {t('page_title')} <span>{t('page_title_sub')}</span>
        </h1>
        <i className="vm-title-dots" />
        <p>{t('page_title_en')}</p>
      </header>
      <Choices
        kind="tabs"
        variant="cards"
        label={t('mode_switch_aria')}
        value={mode}
        options={[
          { value: 'simple', label: t('mode_simple'), description: t('mode_simple_desc') },
          { value: 'pro', label: t('mode_pro'), description: t('mode_pro_desc') },
        ]}
        onChange={switchCreationMode}
      />

      {mode === 'simple' ? <SimplePanels /> : <ProCards key={creationCount} />}
      <ModelSelector />
      {mode === 'simple' && (
        <button type="button" className="vm-pro-link" onClick={() => switchCreationMode('pro')}>
          {t('simple_open_pro')}
        </button>
      )}

      <GenerateBar />
      <NewCreation />
      <ProgressBanner />
      <ResultList />
      <MessageBanners />
      <AiContentLabel kind="generated" notice="music_generated" plain className="vm-ai-notice" />
      <BackWithVault fallback="/music-studio" />
      <RunOverlay />
    </main>
  );
}
