/*
 * Renders one storyboard as a card with its frame, video choice, version pager, texts, materials
 * and video settings. The card view derived from the storyboard supplies what to display and what
 * is allowed, and swiping and the pager both turn versions through the same `turn`. Title, text
 * and tags follow the displayed version, while the sequence number, time range, frame failure and
 * selection belong to the storyboard. Clicks change the shared workspace, except for reloading a
 * preview, which is handed to the parent.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { EAGER_STORYBOARD_IMAGE_COUNT, imageLoadingProps } from '@/features/mv/imageLoading';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { useSwipe } from '@/lib/gestures/useSwipe';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { ImageStateBadge, ReloadPreviewRow } from '../../controls/ImageStatus';
import type { ImageState } from '../../controls/imageState';
import { CAROUSEL_SWIPE_PX } from '../../controls/MvCarouselNavButton';
import { tagsText } from '../../controls/tags';
import { failureText } from '../../store/texts';
import { useWorkspace } from '../../store/useWorkspace';
import { VersionBadge } from '../../versions/VersionBadge';
import { VersionPager } from '../../versions/VersionPager';
import { openStoryboard } from '../actions/detailDialog';
import { toggleStoryboardSelection } from '../actions/selection';
import { RetryFramesButton } from '../RetryFramesButton';
import { hasFailedFrame } from '../renderChecks';
import { ShotFrame } from '../ShotFrame';
import { timeRangeOf } from '../shotTexts';
import type { ShotPrices } from '../useShotPrices';
import { CardMaterials } from './CardMaterials';
import { useCardView } from './useCardView';
import { VersionActions } from './VersionActions';
import { VideoSettings } from './VideoSettings';
import './StoryboardCard.css';

/**
 * There is no text for the state `shown`, in which the picture speaks for itself.
 */
const IMAGE_STATE_TEXTS = {
  pending: 'storyboard_image_generating',
  failed: 'storyboard_image_failed',
  loading: 'image_preview_loading',
  loadFailed: 'image_preview_load_failed',
} as const;

interface StoryboardCardProps {
  storyboard: MvStoryboard;
  /**
   * Decides how the image loads: positions below `EAGER_STORYBOARD_IMAGE_COUNT` are marked as
   * eager. The number on the frame comes from `sequence` instead.
   */
  position: number;
  imageState: ImageState;
  imageUrl: string | undefined;
  prices: ShotPrices;
  /**
   * Takes the id, so the parent can give the same function to all cards.
   */
  onReloadImage(storyboardId: string): void;
}

/**
 * Codes come before plain messages, and within each kind the first frame comes before the last.
 * `||` also skips empty strings: with an empty `image_error_code`, a `last_frame_error_code` wins
 * even if `image_error` is filled.
 */
const frameFailure = (shot: MvStoryboard): string =>
  failureText(
    shot.image_error_code || shot.last_frame_error_code || shot.image_error || shot.last_frame_error,
    'storyboard_image_failed',
  );

/**
 * Memoized, so a render of the parent skips this card only if each prop is identical to the last
 * one. `prices` and `onReloadImage` therefore need a stable identity, or the memo has no effect.
 */
export const StoryboardCard = memo(function StoryboardCard({
  storyboard,
  position,
  imageState,
  imageUrl,
  prices,
  onReloadImage,
}: StoryboardCardProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { view, direction, turn } = useCardView(storyboard);
  const swipe = useSwipe({ thresholdPx: CAROUSEL_SWIPE_PX, onSwipe: turn });
  const { shown, version, isSelected, canTurn } = view;
  // The string is a state of the image and has nothing to do with `shown`, the displayed version.
  const isImageShown = imageState === 'shown';
  const openDetail = () => openStoryboard(workspace, storyboard);

  // Swipe handlers are attached only if there is something to turn to. The version id is the key
  // of the body, so turning mounts it anew and drops local state such as an open material menu.
  // The checkbox passes the id of the storyboard, so the choice holds for the shot whichever
  // version is displayed.
  return (
    <article
      className="mv-shot-card"
      aria-label={shown.title}
      data-selected={isSelected}
      data-editing={view.edit !== null}
      {...(canTurn && swipe)}
    >
      <ShotFrame sequence={storyboard.sequence}>
        <button type="button" aria-label={shown.title} onClick={openDetail}>
          <MvSceneImage
            src={isImageShown ? imageUrl : ''}
            {...imageLoadingProps(position < EAGER_STORYBOARD_IMAGE_COUNT)}
          />
        </button>
        <ImageStateBadge state={imageState} texts={IMAGE_STATE_TEXTS} />
        {canTurn && version && <VersionBadge storyboard={storyboard} version={version} deletable />}
        <label className="mv-shot-card-choice">
          <input
            type="checkbox"
            aria-label={t('select_storyboard_for_video', { title: shown.title })}
            checked={isSelected}
            disabled={!view.canMakeVideo || view.isLocked}
            onChange={() => toggleStoryboardSelection(workspace, storyboard.id)}
          />
          {t(isSelected ? 'storyboard_selected_for_video' : 'storyboard_select_for_video')}
        </label>
      </ShotFrame>
      {canTurn && (
        <VersionPager
          versions={view.pages}
          index={view.index}
          previousLabel={t('previous_storyboard_version')}
          nextLabel={t('next_storyboard_version')}
          onTurn={turn}
        />
      )}
      <div key={version?.id} className="mv-shot-card-body" data-direction={direction}>
        <button type="button" className="mv-shot-card-copy" onClick={openDetail}>
          <strong>{shown.title}</strong>
          <time>{timeRangeOf(storyboard)}</time>
          <span>{shown.final_text}</span>
          {shown.tags.length > 0 && <small>{tagsText(shown.tags)}</small>}
        </button>
        <CardMaterials view={view} isImageShown={isImageShown} prices={prices} />
        {hasFailedFrame(storyboard) && (
          <div className="mv-shot-card-failure">
            <span>{frameFailure(storyboard)}</span>
            <RetryFramesButton small storyboard={storyboard} prices={prices} />
          </div>
        )}
        {imageState === 'loadFailed' && <ReloadPreviewRow onReload={() => onReloadImage(storyboard.id)} />}
        <VideoSettings view={view} isImageShown={isImageShown} prices={prices} />
        {view.canEditVersions && <VersionActions view={view} />}
      </div>
    </article>
  );
});
