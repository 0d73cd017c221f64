/*
 * Lays out the open full screen as a modal dialog: the background cover, the header, one of three
 * pages and the footer. The tab comes from `useFullScreen` and the song's introduction from
 * `useWorkIntro`. The header and footer follow the chosen tab at once, while the page follows one
 * frame later. Leaving by the back button or the overlay goes through `exitFullscreen`, which
 * plays the exit before it calls `state.close`.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from '@/components/overlays/Overlay';
import { classNames } from '@/lib/dom/classNames';
import { setPlayerFullscreen } from '@/state/playerFullscreen';
import { commentThreadKey, isThreadPending } from '../../model/shownTrack';
import type { Track } from '../../model/track';
import { PlayerCoverImage } from '../PlayerCoverImage';
import { usePlayerView } from '../viewContext';
import { CommentsPage } from './CommentsPage';
import { FullFooter } from './FullFooter';
import { FullHeader } from './FullHeader';
import { ListPage } from './ListPage';
import { LyricsPage } from './LyricsPage';
import { useAssembly } from './useAssembly';
import { useCommentCount } from './useCommentCount';
import type { FullScreenState } from './useFullScreen';
import type { WorkIntroState } from './useWorkIntro';
import './FullScreen.css';
import './assembly.css';

/**
 * Returns the value one frame late, so that a tab lights up at once, however long its page takes to render.
 */
function useNextFrame<Value>(value: Value): Value {
  // Starts with the current value, so the first render has no delay.
  const [shown, setShown] = useState(value);
  useEffect(() => {
    const frame = requestAnimationFrame(() => setShown(value));
    // When the value changes again within the frame, the earlier update is dropped. A quick move
    // from list over lyrics to comments doesn't render the lyrics page.
    return () => cancelAnimationFrame(frame);
  }, [value]);
  return shown;
}

interface FullScreenProps {
  state: FullScreenState;
  intro: WorkIntroState;
  onCommenting(track: Track | null): void;
}

export function FullScreen({ state, intro, onCommenting }: FullScreenProps) {
  const { t } = useTranslation('common');
  const { track, cover } = usePlayerView();
  const { tab, showFullTab } = state;
  const root = useRef<HTMLDivElement>(null);
  const { phase, exitFullscreen } = useAssembly(root, state.panelRects, state.close);
  // While `tab` and `page` differ, the dialog is marked as busy and still shows the old page.
  const page = useNextFrame(tab);
  // Uses the introduction's track, not the context's, since `useWorkIntro` can hold on to a song
  // that is being edited or commented on after the next one has started.
  const threadKey = commentThreadKey(intro.track);
  // A pending thread keeps the comments tab only for a user who is already on it. On the lyrics
  // tab the same song shows no comments tab until its key is known.
  const hasComments = threadKey !== null || (tab === 'comments' && isThreadPending(intro.track));
  const { commentCount, setCommentCount } = useCommentCount(threadKey);

  // The cleanup also covers a close without the exit animation, as when `useFullScreen` finds that
  // the panel is gone.
  useEffect(() => {
    setPlayerFullscreen(true);
    return () => setPlayerFullscreen(false);
  }, []);

  // When the song on the comments page gives way to one without a thread, the header drops that
  // tab, so the user is moved to the lyrics.
  useEffect(() => {
    if (tab === 'comments' && !hasComments) showFullTab('lyrics');
  }, [tab, hasComments, showFullTab]);

  return (
    <Overlay className="gmp-fullscreen-layer" lockScroll onClose={exitFullscreen}>
      <div
        ref={root}
        className={`gmp-fullscreen gmp-fullscreen-${phase} gmp-fullscreen-tab-${page}`}
        role="dialog"
        aria-modal="true"
        aria-label={t('player.fullscreen_label')}
        aria-busy={tab !== page}
      >
        <div className={classNames('gmp-full-bg', cover.hasPreview && 'has-cover')}>
          {track && cover.hasPreview && <PlayerCoverImage track={track} onError={cover.onPreviewError} />}
        </div>
        <div className="gmp-full-vignette" />
        <FullHeader tab={tab} hasComments={hasComments} onTab={showFullTab} onBack={exitFullscreen} />
        <div className="gmp-full-main">
          {page === 'list' && <ListPage />}
          {page === 'lyrics' && <LyricsPage />}
          {page === 'comments' && (
            <CommentsPage intro={intro} onCountChange={setCommentCount} onCommenting={onCommenting} />
          )}
        </div>
        <FullFooter tab={tab} commentCount={commentCount} onOpenComments={() => showFullTab('comments')} />
      </div>
    </Overlay>
  );
}
