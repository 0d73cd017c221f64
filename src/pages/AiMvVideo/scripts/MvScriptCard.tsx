import { useTranslation } from 'react-i18next';
import { imageLoadingProps } from '@/features/mv/imageLoading';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { isScriptPending } from '@/services/mv/model/generation/script';
import type { MvProjectBranch } from '@/services/mv/model/project/project';
import { ActionButton } from '../controls/ActionButton';
import { ImageStateBadge, type ImageStateTexts, ReloadPreviewRow } from '../controls/ImageStatus';
import { imageStateOf } from '../controls/imageState';
import { tagsText } from '../controls/tags';
import { type MvTextKey, mvText } from '../store/texts';
import type { ShownScript } from './shownScripts';
import '../controls/MediaCard.css';
import './MvScriptCard.css';

export const STILL_GENERATION_TEXTS: ImageStateTexts = {
  pending: 'script_image_generating',
  failed: 'script_image_failed',
};

const STILL_TEXTS: ImageStateTexts = {
  ...STILL_GENERATION_TEXTS,
  loading: 'image_preview_loading',
  loadFailed: 'image_preview_load_failed',
};

const REFUSAL_TEXTS = new Map<string, MvTextKey>([
  ['MEMBERSHIP_POINTS_INSUFFICIENT', 'script_image_points_insufficient'],
  ['MEMBERSHIP_GRID_INSUFFICIENT', 'script_image_grid_insufficient'],
]);

function failureReason({ image_error_code, image_error }: ShownScript): string {
  const refusal = REFUSAL_TEXTS.get(image_error_code);
  return refusal ? mvText(refusal) : image_error || mvText('script_image_failed_desc');
}

function progressOf({ storyboardCount, characterCount }: MvProjectBranch): string {
  if (storyboardCount > 0) return mvText('branch_storyboard_progress', { count: storyboardCount });
  return characterCount > 0
    ? mvText('branch_character_progress', { count: characterCount })
    : mvText('branch_not_started');
}

interface MvScriptCardProps {
  script: ShownScript;
  /** Counted from 1. */
  position: number;
  branch?: MvProjectBranch;
  images: MvProxiedImages;
  portrait: boolean;
  selected: boolean;
  retrying: boolean;
  onOpen(): void;
  onRetryImage(): void;
}

export function MvScriptCard({
  script,
  position,
  branch,
  images,
  portrait,
  selected,
  retrying,
  onOpen,
  onRetryImage,
}: MvScriptCardProps) {
  const { t } = useTranslation('aiMvVideo');
  const still = imageStateOf(script, images);

  return (
    <article
      className="mv-card mv-script-card"
      data-active={selected}
      data-failed={still === 'failed'}
      data-portrait={portrait}
    >
      <div className="mv-card-media">
        <MvSceneImage
          {...imageLoadingProps(true)}
          tone={script.tone}
          src={still === 'shown' ? images.displayUrls[script.id] : undefined}
        />
        <span className="mv-card-number">{position}</span>
        {selected && <span className="mv-card-selected">{t('selected_script')}</span>}
        <ImageStateBadge state={still} texts={STILL_TEXTS} />
      </div>
      <div className="mv-card-copy">
        <header className="mv-card-head">
          <h3>
            <button
              type="button"
              className="mv-script-card-open"
              aria-pressed={selected}
              disabled={isScriptPending(script)}
              onClick={() => onOpen()}
            >
              {script.title}
            </button>
          </h3>
          {branch && (
            <span className="mv-card-chip" data-status={branch.status}>
              {progressOf(branch)}
            </span>
          )}
        </header>
        <p>{script.summary}</p>
        {script.direction && <p className="mv-step-note">{script.direction}</p>}
        {script.tags.length > 0 && <p className="mv-script-card-tags">{tagsText(script.tags)}</p>}
        {still === 'failed' && (
          <div className="mv-image-reload">
            <span>{failureReason(script)}</span>
            <ActionButton small disabled={!selected || retrying} onClick={() => onRetryImage()}>
              {t(retrying ? 'retrying' : 'retry_image')}
            </ActionButton>
          </div>
        )}
        {still === 'loadFailed' && <ReloadPreviewRow onReload={() => images.retry(script.id)} />}
      </div>
    </article>
  );
}
