/*
 * Shows the input materials of a storyboard card and lets the user choose, replace or remove them.
 * The generation mode of the displayed version decides whether the last frame, the reference
 * images or neither appear, and the two buttons below are there in every mode. Changes go through
 * the workspace: choosing opens the material picker for a target made of storyboard id and kind,
 * and removing sends the url of the material as well.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { referenceAssetKey } from '@/services/mv/model/generation/referenceAssets';
import { parseVaultReference } from '@/services/mv/model/generation/vaultReference';
import { ActionButton } from '../../controls/ActionButton';
import { InputMaterialMenu } from '../../materials/InputMaterialMenu';
import { MaterialThumbnail } from '../../materials/MaterialThumbnails';
import { openMaterialPicker, removeStoryboardMaterial } from '../../materials/materialRequests';
import { ask } from '../../store/question';
import { useWorkspace } from '../../store/useWorkspace';
import { referenceImageCount } from '../renderChecks';
import type { ShotPrices } from '../useShotPrices';
import type { CardView } from './cardView';
import './CardMaterials.css';

/**
 * Replacing and removing share one guard, because both lose the present frame. Without a frame the
 * remove button is disabled, while the other one serves for choosing the first.
 */
function LastFrame({ view, prices }: { view: CardView; prices: ShotPrices }) {
  const { storyboard, canChangeMaterials } = view;
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const material = { storyboardId: storyboard.id, target: 'last_frame' } as const;
  const url = storyboard.last_frame_url;
  const replace = () => openMaterialPicker(workspace, material);
  const remove = () => void removeStoryboardMaterial(workspace, material, url);
  // Returns a click handler and doesn't act itself. With no frame or one from the vault the
  // handler proceeds at once. For another url it asks first and quotes what the frames of this
  // shot cost, so a price of `10` appears as the points in the message.
  const askBefore = (proceed: () => void, title: string) => () => {
    // One from the vault can be picked again.
    if (!url || parseVaultReference(url)) return proceed();
    const message = t('discard_last_frame_message', { points: prices.ofFrames(storyboard) });
    ask(workspace, { title, message, proceed });
  };
  return (
    <div className="mv-shot-materials">
      <p>
        {t('video_mode_materials')}{' '}
        <small>{t(url ? 'video_last_frame_ready' : 'video_last_frame_missing')}</small>
      </p>
      {url && <MaterialThumbnail source={url} alt={t('video_last_frame')} />}
      <ActionButton
        small
        disabled={!canChangeMaterials}
        onClick={askBefore(replace, t('replace_last_frame_title'))}
      >
        {t(url ? 'video_replace_material' : 'video_choose_last_frame_material')}
      </ActionButton>
      <ActionButton
        small
        disabled={!canChangeMaterials || !url}
        onClick={askBefore(remove, t('remove_last_frame_title'))}
      >
        {t('video_remove_material')}
      </ActionButton>
    </div>
  );
}

/**
 * Nothing is asked before an image is removed here, unlike with the last frame.
 */
function ReferenceImages({ view: { storyboard, canChangeMaterials } }: { view: CardView }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const material = { storyboardId: storyboard.id, target: 'reference_image' } as const;
  return (
    <div className="mv-shot-materials">
      <p>
        {t('video_mode_materials')}{' '}
        <small>{t('video_reference_count', { count: referenceImageCount(storyboard) })}</small>
      </p>
      {storyboard.reference_image_assets.map((asset, index) => {
        // Numbered from 1 for screen readers, so the asset at index 0 ends in 1. The remove button
        // repeats the name, as its visible sign alone doesn't tell the images apart.
        const name = `${t('video_reference_image')} ${index + 1}`;
        // The url serves as the React key and also tells the removal which image is meant, so it
        // has to be unique within the storyboard.
        return (
          <span key={asset.url} className="mv-shot-materials-image">
            <MaterialThumbnail source={referenceAssetKey(asset)} alt={name} />
            <button
              type="button"
              aria-label={`${t('video_remove_material')} · ${name}`}
              disabled={!canChangeMaterials}
              onClick={() => removeStoryboardMaterial(workspace, material, asset.url)}
            >
              ×
            </button>
          </span>
        );
      })}
      <ActionButton
        small
        disabled={!canChangeMaterials}
        onClick={() => openMaterialPicker(workspace, material)}
      >
        {t('video_choose_reference_image')}
      </ActionButton>
    </div>
  );
}

interface CardMaterialsProps {
  view: CardView;
  /**
   * While false, the button that opens the input material menu is disabled.
   */
  isImageShown: boolean;
  prices: ShotPrices;
}

export function CardMaterials({ view, isImageShown, prices }: CardMaterialsProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const [isMenuOpen, setMenuOpen] = useState(false);
  // `shown` only picks the panel to display. Ids and materials are taken from `storyboard`, so
  // changes apply to the shot itself and not to the version that is paged to.
  const { storyboard, shown } = view;
  // Clears the last error first, so that a message from an earlier action doesn't stand beside the
  // newly opened menu.
  function openMenu(): void {
    workspace.set({ storyboardError: '' });
    setMenuOpen(true);
  }
  // The menu is mounted only while it is open, so any state of its own starts afresh each time.
  return (
    <>
      {shown.generation_mode === 'first_last_frame' && <LastFrame view={view} prices={prices} />}
      {shown.generation_mode === 'reference_image' && <ReferenceImages view={view} />}
      <div className="mv-shot-card-pairs">
        <ActionButton small disabled={!isImageShown} onClick={openMenu}>
          {t('video_choose_input_material')}
        </ActionButton>
        <ActionButton small onClick={() => workspace.set({ usedMaterialsId: storyboard.id })}>
          {t('video_used_materials')}
        </ActionButton>
      </div>
      {isMenuOpen && <InputMaterialMenu storyboard={storyboard} onClose={() => setMenuOpen(false)} />}
    </>
  );
}
