import { useTranslation } from 'react-i18next';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { toTrimmedString } from '@/services/mv/model/fields';
import type { SceneAssetCandidate, SceneLocation, SceneState } from '@/services/mv/model/plans/scenePlan';
import { ActionButton } from '../controls/ActionButton';
import { ReloadPreviewRow } from '../controls/ImageStatus';
import { sceneCandidateImageId, sceneImageId } from '../store/sceneImages';
import '../controls/MediaCard.css';
import './SceneCard.css';

interface SceneCardProps {
  location: SceneLocation;
  /** The number of the location, counted from 1. */
  position: number;
  state: SceneState;
  candidates: SceneAssetCandidate[];
  images: MvProxiedImages;
  portrait: boolean;
  busy: boolean;
  disabled: boolean;
  /** The price of generating a confirmed state's image again. */
  price: string;
  onOpenImage(): void;
  onGenerate(): void;
  onReuse(candidate: SceneAssetCandidate): void;
  onOpenVault(): void;
}

/** A name may begin with a label, as in "Scene 1 · The pier". */
const titleOf = ({ name }: SceneLocation): string => name.slice(name.indexOf('·') + 1).trim();

const descriptionOf = (state: SceneState, location: SceneLocation) =>
  state.description || toTrimmedString(location.visual_bible.description) || location.states[0]?.description;

export function SceneCard(props: SceneCardProps) {
  const { location, position: index, state, candidates, images, busy } = props;
  const { t } = useTranslation('aiMvVideo');
  const imageId = sceneImageId(state.state_id);
  const imageUrl = images.displayUrls[imageId];
  const confirmed = state.confirmation_status === 'confirmed';
  const disabled = props.disabled || busy;
  const fallbackTitle = t('scene_location_fallback', { index });
  const description = descriptionOf(state, location);
  const openStatus = candidates.length > 0 ? 'scene_status_matched' : 'scene_status_unmatched';
  const generate = confirmed
    ? { label: t('scene_regenerate_single'), price: props.price }
    : { label: t('scene_generate_new'), price: t('mv_included_asset') };

  return (
    <article className="mv-card mv-scene-card" data-portrait={props.portrait}>
      <div className="mv-card-media">
        <button
          type="button"
          className="mv-card-zoom"
          aria-label={t('view_original_image')}
          disabled={!imageUrl}
          onClick={() => props.onOpenImage()}
        >
          <MvSceneImage src={imageUrl} alt={location.name || fallbackTitle} />
        </button>
        {!confirmed && <span className="mv-card-counter">{t('scene_asset_pending')}</span>}
      </div>
      <div className="mv-card-copy">
        <h4>{t('scene_location_title', { index, title: titleOf(location) || fallbackTitle })}</h4>
        {description && <p>{description}</p>}
        <p className="mv-card-head">
          <span className="mv-step-note">
            {t('scene_units', { count: state.referenced_unit_ids.length })}
          </span>
          <span className="mv-card-chip" data-status={state.confirmation_status}>
            {t(confirmed ? 'scene_confirmed' : openStatus)}
          </span>
        </p>
        {!confirmed && candidates.length > 0 && (
          <fieldset className="mv-scene-candidates" disabled={disabled}>
            <legend className="field-label">{t('scene_reuse_options', { count: candidates.length })}</legend>
            {candidates.map((candidate, position) => {
              const id = sceneCandidateImageId(state.state_id, candidate);
              return (
                <button key={id} type="button" onClick={() => props.onReuse(candidate)}>
                  <MvSceneImage frameClassName="mv-scene-candidate-image" src={images.displayUrls[id]} />
                  {t('scene_reuse_option', { index: position + 1 })}
                </button>
              );
            })}
          </fieldset>
        )}
        <div className="mv-card-actions">
          <ActionButton
            small
            primary={!confirmed}
            price={busy ? '' : generate.price}
            disabled={disabled}
            onClick={() => props.onGenerate()}
          >
            {busy ? t('scene_generating') : generate.label}
          </ActionButton>
          <ActionButton small disabled={disabled} onClick={() => props.onOpenVault()}>
            {t('scene_select_from_vault')}
          </ActionButton>
        </div>
        {images.failedIds[imageId] && <ReloadPreviewRow onReload={() => images.retry(imageId)} />}
        <details className="mv-card-prompt">
          <summary>{t('scene_image_prompt')}</summary>
          <textarea
            className="field"
            rows={3}
            readOnly
            aria-label={t('scene_image_prompt')}
            value={state.image_prompt ?? t('scene_image_prompt_unavailable')}
          />
        </details>
      </div>
    </article>
  );
}
