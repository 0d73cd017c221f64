/*
 * Renders the bottom of the full screen: the track's title and author, the progress row and the
 * transport controls, with a comment badge and an AI label above them on the lyrics tab. The track
 * comes from the player view context, while the tab, the comment count and the callback come in as
 * props. The button beside the transport controls switches the player to its dot view directly,
 * without the full screen's exit animation.
 */
import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { classNames } from '@/lib/dom/classNames';
import type { AiContentKind } from '@/services/media/model/aiProvenance';
import { commentThreadKey, formatCompactCount } from '../../model/shownTrack';
import { IconButton } from '../Controls/IconButton';
import { ProgressRow } from '../Controls/Progress';
import { TrackActions } from '../Controls/TrackActions';
import { TrackSubtitle } from '../Controls/TrackSubtitle';
import { TransportButtons } from '../Controls/TransportButtons';
import { Icon } from '../Icon';
import { usePlayerView } from '../viewContext';
import type { FullTab } from './useFullScreen';
import './FullFooter.css';

interface CommentStackProps {
  /**
   * At 0 the badge keeps its icon but shows no number. `useCommentCount` also gives 0 while the
   * count is loading and after a failed load.
   */
  commentCount: number;
  onOpenComments(): void;
}

function CommentStack({ commentCount, onOpenComments }: CommentStackProps) {
  const { t } = useTranslation('common');
  const { track } = usePlayerView();
  // A null key means no badge, but the AI label can still show alone. The `--with-ai` class is set
  // just when both are there.
  const hasThread = commentThreadKey(track) !== null;
  const aiKind = track?.aiKind as AiContentKind | undefined;
  // Without a badge and a label the stack would be an empty box in the footer, so it renders
  // nothing.
  if (!hasThread && !aiKind) return null;

  return (
    <div
      className={classNames(
        'gmp-full-comment-stack',
        hasThread && aiKind && 'gmp-full-comment-stack--with-ai',
      )}
    >
      {hasThread && (
        <button
          type="button"
          className="gmp-full-comment-badge"
          aria-label={t('player.open_comments')}
          title={t('player.open_comments')}
          onClick={onOpenComments}
        >
          <Icon name="comment" size={21} />
          {commentCount > 0 && <span>{formatCompactCount(commentCount)}</span>}
        </button>
      )}
      <AiContentLabel className="gmp-full-ai-label" kind={aiKind} notice="ai_generated" plain />
    </div>
  );
}

/**
 * The rest props go to `CommentStack` as they are, so a prop added to `CommentStackProps` reaches
 * it without a change here. `tab` is the chosen tab, not the page that follows a frame later, so
 * the stack appears together with the tab's highlight.
 */
export function FullFooter({ tab, ...comments }: CommentStackProps & { tab: FullTab }) {
  const { t } = useTranslation('common');
  const { track, placement } = usePlayerView();

  return (
    <footer className="gmp-full-controls">
      {tab === 'lyrics' && <CommentStack {...comments} />}
      <div className="gmp-full-meta-row">
        <div className="gmp-full-meta">
          <div className="gmp-full-meta-name">{track?.title || t('player.not_playing')}</div>
          <TrackSubtitle className="gmp-full-meta-sub">
            {track ? track.authorName || t('player.brand') : t('player.pick_song')}
          </TrackSubtitle>
        </div>
        <TrackActions surface="full" />
      </div>
      <ProgressRow surface="full" />
      <div className="gmp-full-control-row">
        <TransportButtons surface="full" />
        <IconButton
          icon="minimize"
          size={22}
          label={t('player.morph_to_dot')}
          assemblyKey="morph"
          onClick={() => placement.switchView('dot')}
        />
      </div>
    </footer>
  );
}
