/*
 * Shows a shot's audio and video excerpts in a dialog, where they can be chosen, replaced or
 * removed. Choosing closes this dialog and hands over to the material picker through the workspace
 * state. Removing sends a request and leaves the dialog open, so that the workspace's
 * storyboardError can be shown in it if the request fails.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { Dialog } from '@/components/overlays/Dialog';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvMediaType, MvReferenceMediaAsset } from '@/services/mv/model/generation/referenceAssets';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { hasVideo, isRendering } from '../clips/selectors';
import { ActionButton } from '../controls/ActionButton';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { openMaterialPicker, removeStoryboardMaterial } from './materialRequests';
import './materialDialogs.css';

interface InputMaterialMenuProps {
  storyboard: MvStoryboard;
  onClose(): void;
}

/**
 * Keeps one decimal even for whole seconds, so an excerpt from 8000 to 13000 ms reads "8.0-13.0s".
 */
const seconds = (ms: number): string => (ms / 1000).toFixed(1);

const describeExcerpt = (asset: MvReferenceMediaAsset): string =>
  `${asset.title} · ${seconds(asset.trim_start_ms)}-${seconds(asset.trim_end_ms)}s`;

function MediaSection({
  storyboard,
  mediaType,
  onClose,
}: InputMaterialMenuProps & { mediaType: MvMediaType }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { id } = storyboard;
  // The excerpts can be changed only while the shot has a ready image and no video yet, and
  // nothing is in progress for it: no rendering, no retry and no other material change. A busy
  // material of another shot doesn't block this one.
  const isFrozen = useWorkspaceState(
    (state) =>
      !hasReadyImage(storyboard) ||
      hasVideo(state, id) ||
      isRendering(state, id) ||
      state.retryingStoryboardIds.includes(id) ||
      state.storyboardAssetBusy?.storyboardId === id,
  );
  // The const assertion keeps the target as the literal type "reference_audio" or
  // "reference_video" instead of a plain string.
  const material = { storyboardId: id, target: `reference_${mediaType}` } as const;
  // The assets come as a list, but the menu shows and removes just the first one. It is undefined
  // for an empty list, and then the remove button is left out.
  const asset = storyboard[`reference_${mediaType}_assets`][0];
  // While the shot takes its music from the project's song, no audio can be chosen by hand. An
  // excerpt that is already there can still be removed, since that button depends on isFrozen
  // alone.
  const usesOwnSong = mediaType === 'audio' && storyboard.music_audio_input.enabled;

  // The menu closes before the picker opens, so the two dialogs don't lie on top of each other.
  function choose(): void {
    onClose();
    openMaterialPicker(workspace, material);
  }

  return (
    <section className="mv-material-group">
      <h3>{t(`video_${mediaType}_material`)}</h3>
      <p>{asset ? describeExcerpt(asset) : t(usesOwnSong ? 'video_project_song_auto' : 'not_selected')}</p>
      <div className="mv-material-buttons">
        <ActionButton small disabled={isFrozen || usesOwnSong} onClick={choose}>
          {t(asset ? 'video_replace_selected_material' : `video_choose_${mediaType}_material`)}
        </ActionButton>
        {asset && (
          <ActionButton
            small
            disabled={isFrozen}
            onClick={() => removeStoryboardMaterial(workspace, material, asset.url)}
          >
            {t('video_remove_material')}
          </ActionButton>
        )}
      </div>
      {usesOwnSong && <small>{t('video_manual_audio_auto_conflict')}</small>}
    </section>
  );
}

/** The audio and the video excerpt that guide a shot's clip. */
export function InputMaterialMenu(props: InputMaterialMenuProps) {
  const { t } = useTranslation('aiMvVideo');
  const error = useWorkspaceState((state) => state.storyboardError);
  return (
    <Dialog title={t('video_choose_input_material')} onClose={props.onClose}>
      <div className="dialog-body mv-material-dialog">
        <MediaSection mediaType="audio" {...props} />
        <MediaSection mediaType="video" {...props} />
        {/* The step's own error line is hidden by this dialog. */}
        <ErrorLine text={error} />
      </div>
    </Dialog>
  );
}
