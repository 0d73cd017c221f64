import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from '@/components/overlays/Overlay';
import { cutText } from '@/lib/cutText';
import { keepTabInside } from '@/lib/dom/keepTabInside';
import type { AiContentKind } from '@/services/media/model/aiProvenance';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { AiContentLabel } from '../AiContentLabel/AiContentLabel';
import { BackIcon } from '../BackIcon';
import { CachedImage } from '../CachedImage/CachedImage';
import { MvVideoPlayer } from '../MvVideoPlayer/MvVideoPlayer';
import { ShrinkIcon } from '../mediaIcons';
import './MvVideoOverlay.css';

export interface MvVideoOverlayProps {
  src: string;
  title?: string;
  poster?: string;
  /** Width and height such as "16:9". */
  aspectRatio?: string;
  badge?: string;
  details?: readonly { label: string; value: string }[];
  aiKind?: AiContentKind;
  authorName?: string;
  authorAvatarUrl?: string | null;
  onClose: () => void;
}

/** Shows an MV over the whole app, with its details or in full screen. Open while it is mounted. */
export function MvVideoOverlay({ title, badge, details = [], onClose, ...mv }: MvVideoOverlayProps) {
  const { t } = useTranslation('aiMvVideo');
  const [isFullscreen, setFullscreen] = useState(false);
  const dialog = useRef<HTMLDivElement>(null);
  const exitButton = useRef<HTMLButtonElement>(null);
  const name = title || t('mv_player_title');
  const exitLabel = t(isFullscreen ? 'mv_player_exit_fullscreen' : 'close');
  const exit = isFullscreen ? () => setFullscreen(false) : onClose;

  useEffect(() => keepTabInside(dialog.current!), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: in each mode, the exit button gets the focus.
  useEffect(() => exitButton.current?.focus(), [isFullscreen]);

  return (
    <Overlay className="mv-overlay" lockScroll closeOnBackdrop={false} onClose={exit}>
      <div
        ref={dialog}
        className="mv-overlay-dialog"
        role="dialog"
        aria-modal="true"
        aria-label={name}
        data-fullscreen={isFullscreen}
      >
        <header className="mv-overlay-bar">
          <button
            ref={exitButton}
            type="button"
            className="icon-button"
            aria-label={exitLabel}
            title={exitLabel}
            onClick={exit}
          >
            {isFullscreen ? <ShrinkIcon /> : <BackIcon />}
          </button>
          {!isFullscreen && mv.authorName && <Author name={mv.authorName} avatarUrl={mv.authorAvatarUrl} />}
        </header>
        <div className="mv-overlay-stage">
          <MvVideoPlayer
            src={mv.src}
            title={name}
            poster={mv.poster}
            aspectRatio={mv.aspectRatio}
            clearControlsBackdropWhilePlaying
            onRequestFullscreen={isFullscreen ? undefined : () => setFullscreen(true)}
          />
        </div>
        {!isFullscreen && (
          <div className="mv-overlay-details">
            <h2 dir="auto">{name}</h2>
            <span className="mv-overlay-badge">{badge || t('mv_player_kicker')}</span>
            <dl>
              {details.map(({ label, value }) => (
                <div key={label}>
                  <dt>{label}</dt>
                  <dd>{value}</dd>
                </div>
              ))}
            </dl>
            <AiContentLabel kind={mv.aiKind} notice="all_content_generated" />
          </div>
        )}
      </div>
    </Overlay>
  );
}

function Author({ name, avatarUrl }: { name: string; avatarUrl?: string | null }) {
  return (
    <>
      <span className="mv-overlay-avatar" aria-hidden="true">
        {avatarUrl ? (
          <CachedImage cacheKey={imageCacheKey('mv-overlay-author', avatarUrl)} src={avatarUrl} />
        ) : (
          cutText(name, 1)
        )}
      </span>
      <span className="mv-overlay-author">{name}</span>
    </>
  );
}
