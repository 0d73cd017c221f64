import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { useArrivalFocus } from '@/lib/react/useArrivalFocus';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLayer } from '@/lib/react/useLayer';
import { useTimeout } from '@/lib/react/useTimeout';
import { useToast } from '@/lib/react/useToast';
import { useAuth } from '@/state/auth';
import { uiLanguage } from '@/texts/languages';
import './BeatCatcherPage.css';
import { BeatConfetti } from './controls/BeatConfetti';
import { BeatToast } from './controls/BeatToast';
import { createGame } from './game/game';
import { fetchSongsToTime } from './game/requests';
import { runGame } from './game/runGame';
import { isInGame, leaveGame, quitToHome, stayInGame } from './game/scenes';
import { selectPlatformSong } from './game/sources';
import { GameContext, useGame, useGameFields, useGameValue } from './game/useGame';
import { ActScreen } from './scenes/ActScreen';
import { CatchScene } from './scenes/CatchScene';
import { HomeScene, type PlatformList } from './scenes/HomeScene';
import { PolishScene } from './scenes/PolishScene';
import { RehearsalScene } from './scenes/RehearsalScene';
import { ResultScene } from './scenes/ResultScene';

const TOAST_MS = 2000;
const CONFETTI_MS = 3500;
const GUIDE_DELAY_MS = 360;

const STAGES = { catch: CatchScene, tune: PolishScene, showtime: RehearsalScene, result: ResultScene };

function CurrentScene({ platform }: { platform: PlatformList }) {
  const { scene, act } = useGameFields('scene', 'act');
  const shown = act ?? scene;
  // The keys that play the game work from here, and the next Tab begins at the top.
  useArrivalFocus(
    shown,
    () => document.querySelector('.beat-scene h1') ?? document.querySelector('.beat-scene'),
  );
  if (act) return <ActScreen act={act} />;
  if (scene === 'home') return <HomeScene platform={platform} />;
  const Stage = STAGES[scene];
  return <Stage />;
}

/** The system's back leaves the game like the arrow does, and not the page. */
function LeavingQuestion() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { askingToQuit } = useGameFields('askingToQuit');
  useLayer(useGameValue(isInGame), () => leaveGame(game));
  return (
    <ConfirmDialog
      open={askingToQuit}
      danger
      title={t('quit_title')}
      message={t('quit_message')}
      warning=""
      cancelLabel={t('quit_stay')}
      confirmLabel={t('quit_confirm')}
      onCancel={() => stayInGame(game)}
      onConfirm={() => quitToHome(game)}
    />
  );
}

function JourneyGuide() {
  const { t } = useTranslation('beatCatcher');
  const [open, setOpen] = useState(false);
  useTimeout(true, GUIDE_DELAY_MS, () => setOpen(true));
  return (
    <NoticeDialog
      open={open}
      taskHint
      title={t('journey_guide_title')}
      message={t('journey_guide_message')}
      closeLabel={t('journey_guide_close')}
      onClose={() => setOpen(false)}
    />
  );
}

export default function BeatCatcherPage() {
  const { i18n } = useTranslation('beatCatcher');
  const [query] = useSearchParams();
  const songId = query.get('song_id') || null;
  const { toast, show } = useToast(TOAST_MS);
  const confetti = useToast<true>(CONFETTI_MS);
  const [game] = useState(() =>
    createGame({
      audio: new Audio(),
      fromJourney: query.get('from') === 'journey',
      toast: show,
      showConfetti: () => confetti.show(true),
      hideConfetti: confetti.hide,
    }),
  );
  useEffect(() => runGame(game), [game]);

  const profileId = useAuth().profile?.id;
  const platform = useLatestLoad(`songs:${songId}:${profileId}`, (signal) =>
    fetchSongsToTime(songId, profileId, signal),
  );
  const preselected = platform.data?.find((song) => song.id === songId);
  useEffect(() => {
    // A slow list must not replace the song of a game that has begun, or one that was chosen meanwhile.
    const { scene, act, platformSong, ownAudio, ownLyrics } = game.get();
    const isUntouched = scene === 'home' && !act && !platformSong && !ownAudio && !ownLyrics;
    if (preselected && isUntouched) selectPlatformSong(game, preselected);
  }, [game, preselected]);

  return (
    <GameContext value={game}>
      <main className="beat-page" lang={uiLanguage(i18n.language)}>
        <CurrentScene platform={platform} />
        <LeavingQuestion />
        {confetti.toast && <BeatConfetti key={confetti.toast.id} />}
        <BeatToast toast={toast} />
        {game.fromJourney && <JourneyGuide />}
      </main>
    </GameContext>
  );
}
