/*
 * Shows the prompt and the reference images behind a storyboard's generated frames. The
 * workspace's usedMaterialsId decides which storyboard is shown. Thumbnails come from the context
 * of MaterialThumbnails, so the dialog has to be rendered below that provider to show images.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { Dialog } from '@/components/overlays/Dialog';
import type { MvFrameReference } from '@/services/mv/model/generation/frameGenerationInput';
import { referenceAssetKey } from '@/services/mv/model/generation/referenceAssets';
import { fallbackFrameGenerationInput, type MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { MaterialThumbnail, useMaterialThumbnail } from './MaterialThumbnails';
import './materialDialogs.css';

const MAX_ZOOM = 5;

function Reference({ reference }: { reference: MvFrameReference }) {
  const { t } = useTranslation('aiMvVideo');
  // Each reference has its own zoom state, so the viewer opens for the row that was clicked.
  const [isZoomed, setZoomed] = useState(false);
  // The same key is used for loading the thumbnails, so the lookup has to build it with the same
  // function.
  const source = referenceAssetKey(reference);
  // Without a loaded URL the zoom button is disabled. The viewer checks for the URL as well, so it
  // disappears if the URL does while it is open.
  const src = useMaterialThumbnail(source);
  // The role is part of the translation key, so a new role needs a text of its own.
  const role = t(`used_material_role_${reference.role}`);
  return (
    <div className="mv-material-row">
      <button
        type="button"
        aria-label={t('used_material_zoom', { role })}
        disabled={!src}
        onClick={() => setZoomed(true)}
      >
        <MaterialThumbnail source={source} alt="" />
      </button>
      <span>
        <strong>{role}</strong>
        <small>{reference.description || t('used_material_description_unavailable')}</small>
      </span>
      {isZoomed && src && (
        <ImageViewer
          label={role}
          closeLabel={t('close')}
          images={[{ src, maxScale: MAX_ZOOM }]}
          onClose={() => setZoomed(false)}
        />
      )}
    </div>
  );
}

function FrameInputs({ storyboard, frame }: { storyboard: MvStoryboard; frame: 'first' | 'last' }) {
  const { t } = useTranslation('aiMvVideo');
  // The input stored with the frame is what the generation used. It can be missing, and then the
  // details come from a fallback made from the storyboard, with a note that they are incomplete.
  const stored =
    frame === 'first' ? storyboard.image_generation_input : storyboard.last_frame_generation_input;
  const { prompt, reference_images: references } = stored ?? fallbackFrameGenerationInput(storyboard, frame);
  // In reference mode the image isn't the clip's first frame, so the heading names it a reference
  // instead.
  const kind = storyboard.generation_mode === 'reference_image' ? 'reference' : frame;
  return (
    <section className="mv-material-group">
      <h3>{t(`used_materials_${kind}_frame`)}</h3>
      {!stored && <small>{t('used_materials_historical_incomplete')}</small>}
      <small>{t('used_materials_prompt')}</small>
      <p>{prompt || t('used_materials_prompt_unavailable')}</p>
      {references.map((reference) => (
        <Reference key={`${reference.role} ${referenceAssetKey(reference)}`} reference={reference} />
      ))}
      {references.length === 0 && <small>{t('used_materials_images_unavailable')}</small>}
    </section>
  );
}

/** Shows the materials from which a storyboard's frames were generated. */
export function UsedMaterialsDialog() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const storyboard = useWorkspaceState((state) =>
    state.storyboards.find(({ id }) => id === state.usedMaterialsId),
  );
  // The dialog also goes away by itself if its storyboard is removed from the list.
  if (!storyboard) return null;
  // The last frame has a section only in the mode that uses one. In the other modes its fallback
  // would describe a frame that plays no part.
  return (
    <Dialog title={t('used_materials_title')} onClose={() => workspace.set({ usedMaterialsId: '' })}>
      <div className="dialog-body mv-material-dialog">
        <FrameInputs storyboard={storyboard} frame="first" />
        {storyboard.generation_mode === 'first_last_frame' && (
          <FrameInputs storyboard={storyboard} frame="last" />
        )}
      </div>
    </Dialog>
  );
}
