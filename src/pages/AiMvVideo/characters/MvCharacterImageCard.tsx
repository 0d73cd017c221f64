import { type Ref, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { useSwipe } from '@/lib/gestures/useSwipe';
import { IMAGE_PROMPT_MAX_LENGTH } from '@/services/media/model/imageQueues';
import { type MvCharacterImage, pickShownVariantIndex } from '@/services/mv/model/generation/characterImage';
import { ActionButton } from '../controls/ActionButton';
import { ImageStateBadge, type ImageStateTexts, ReloadPreviewRow } from '../controls/ImageStatus';
import { imageStateOf } from '../controls/imageState';
import { CAROUSEL_SWIPE_PX, MvCarouselNavButton } from '../controls/MvCarouselNavButton';
import { failureText } from '../store/texts';
import { isAiMade } from './characterSelection';
import '../controls/MediaCard.css';
import './MvCharacterImageCard.css';

const STATE_TEXTS: ImageStateTexts = {
  pending: 'character_image_generating',
  failed: 'character_image_failed',
  loading: 'character_image_loading',
  loadFailed: 'character_image_load_failed',
};

interface MvCharacterImageCardProps {
  ref?: Ref<HTMLElement>;
  /** The images of one character; at least one. */
  variants: MvCharacterImage[];
  images: MvProxiedImages;
  selectedIds: string[];
  regeneratingIds: string[];
  disabled: boolean;
  generationPending: boolean;
  price: string;
  onOpen(id: string): void;
  onPromptChange(id: string, prompt: string): void;
  onSelect(id: string): void;
  onRegenerate(image: MvCharacterImage): void;
}

export function MvCharacterImageCard(props: MvCharacterImageCardProps) {
  const { variants, images, selectedIds, disabled } = props;
  const { t } = useTranslation('aiMvVideo');
  const [pinned, setPinned] = useState<number>();
  const requested = pinned ?? variants.findIndex(({ id }) => selectedIds.includes(id));
  const index = pickShownVariantIndex(variants, requested, images.displayUrls, pinned !== undefined);
  const turn = (step: number) => setPinned((index + step + variants.length) % variants.length);
  const swipe = useSwipe({ thresholdPx: CAROUSEL_SWIPE_PX, onSwipe: turn });

  const image = variants[index]!;
  const state = imageStateOf(image, images);
  const isShown = state === 'shown';
  const selected = selectedIds.includes(image.id);
  const regenerating = props.regeneratingIds.includes(image.id);
  const isPromptLocked = disabled || props.generationPending;

  return (
    <article
      ref={props.ref}
      className="mv-card"
      aria-label={image.title}
      data-active={selected}
      data-failed={state === 'failed'}
    >
      <div className="mv-card-media mv-character-media" {...(variants.length > 1 && swipe)}>
        <button
          type="button"
          className="mv-card-zoom"
          aria-label={image.title}
          aria-disabled={!isShown}
          onClick={() => isShown && props.onOpen(image.id)}
        >
          <MvSceneImage src={isShown ? images.displayUrls[image.id] : undefined} />
        </button>
        <span className="mv-card-number">{image.character_index}</span>
        {selected && <span className="mv-card-selected">{t('selected_character')}</span>}
        <ImageStateBadge state={regenerating ? 'pending' : state} texts={STATE_TEXTS} />
        {variants.length > 1 && (
          <>
            <span className="mv-card-counter">
              {t('character_variant_counter', { current: index + 1, total: variants.length })}
            </span>
            <MvCarouselNavButton
              direction="previous"
              label={t('previous_character_variant')}
              onClick={() => turn(-1)}
            />
            <MvCarouselNavButton
              direction="next"
              label={t('next_character_variant')}
              onClick={() => turn(1)}
            />
          </>
        )}
      </div>
      <div className="mv-card-copy">
        <h4>{image.title}</h4>
        {image.style_notes && <p>{image.style_notes}</p>}
        <ErrorLine text={image.image_error && failureText(image.image_error, 'character_image_failed')} />
        {state === 'loadFailed' && <ReloadPreviewRow onReload={() => images.retry(image.id)} />}
        {isAiMade(image) && (
          <details className="mv-card-prompt">
            <summary>{t('generated_image_prompt')}</summary>
            <textarea
              className="field"
              rows={4}
              aria-label={t('generated_image_prompt')}
              maxLength={IMAGE_PROMPT_MAX_LENGTH}
              value={image.prompt}
              disabled={isPromptLocked}
              onChange={(event) => props.onPromptChange(image.id, event.target.value)}
            />
          </details>
        )}
        <div className="mv-card-actions">
          <ActionButton
            small
            primary={!selected}
            disabled={disabled || !isShown || regenerating}
            onClick={() => props.onSelect(image.id)}
          >
            {t(selected ? 'selected_character' : 'select_character')}
          </ActionButton>
          {isAiMade(image) && (
            <ActionButton
              small
              price={props.price}
              disabled={isPromptLocked || regenerating || !image.prompt.trim()}
              onClick={() => props.onRegenerate(image)}
            >
              {t(regenerating ? 'regenerating' : 'regenerate')}
            </ActionButton>
          )}
        </div>
      </div>
    </article>
  );
}
