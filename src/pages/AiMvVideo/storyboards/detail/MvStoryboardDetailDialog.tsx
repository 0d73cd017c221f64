/*
 * Shows the storyboard named by storyboardDetailId in a dialog that takes one of three forms:
 * reading, editing the storyboard itself, or editing a version. The form isn't kept locally but
 * follows from the workspace's edit draft and version editor, so actions elsewhere can switch it.
 * StoryboardReading or StoryboardEditor fills the body, while the buttons here start or confirm an
 * edit, select the shot for the video and retry failed frames. A version edit has no confirm
 * button here, because the card's buttons save and render it.
 */
import { useTranslation } from 'react-i18next';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { isStoryboardEdited } from '@/services/mv/model/generation/storyboardEdits';
import { hasVideo, isRendering } from '../../clips/selectors';
import { ActionButton } from '../../controls/ActionButton';
import { DetailDialog } from '../../controls/DetailDialog';
import { ImageStateBadge } from '../../controls/ImageStatus';
import { imageStateOf } from '../../controls/imageState';
import { OriginalImageViewer } from '../../frame/OriginalImageViewer';
import type { WorkspaceState } from '../../store/state';
import { useWorkspace, useWorkspaceState } from '../../store/useWorkspace';
import { isVersionEdited } from '../../versions/versionEditor';
import { closeStoryboard, toggleEditing } from '../actions/detailDialog';
import { toggleStoryboardSelection } from '../actions/selection';
import { RetryFramesButton } from '../RetryFramesButton';
import { hasFailedFrame } from '../renderChecks';
import { ShotFrame } from '../ShotFrame';
import { timeRangeOf } from '../shotTexts';
import type { ShotPrices } from '../useShotPrices';
import { StoryboardEditor } from './StoryboardEditor';
import { StoryboardReading } from './StoryboardReading';

const IMAGE_STATE_TEXTS = {
  pending: 'storyboard_image_generating',
  failed: 'storyboard_image_failed',
} as const;

interface DetailProps {
  images: MvProxiedImages;
  prices: ShotPrices;
}

/**
 * Reduces the shared state to what concerns one storyboard. The edit draft, the version editor and
 * the enlarged image each exist once for the whole workspace, so their ids are compared first; a
 * draft of another storyboard gives edited as null and leaves this one in its reading form.
 */
const detailOf = (state: WorkspaceState, id: string) => ({
  edited: state.editDraft?.id === id ? state.editDraft : null,
  /** The number of the version that the edit will become; undefined for an edit of the storyboard itself. */
  versionNumber: isVersionEdited(state, id) ? state.versionEditor?.context.versionNumber : undefined,
  isPortrait: state.aspectRatio === '9:16',
  isBusy: state.storyboardEditBusy,
  isRetrying: state.retryingStoryboardIds.includes(id),
  isSelected: state.selectedStoryboards.includes(id),
  isOriginalShown: state.expandedImageId === id,
  hasGeneratedVideo: hasVideo(state, id),
  videoVersionBusy: isRendering(state, id),
  error: state.storyboardEditError,
  imageModel: state.storyboardImageModel,
});

function StoryboardDetail({ storyboard, images, prices }: DetailProps & { storyboard: MvStoryboard }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { id } = storyboard;
  const { edited, versionNumber, isBusy, hasGeneratedVideo, ...detail } = useWorkspaceState((state) =>
    detailOf(state, id),
  );
  const imageState = imageStateOf(storyboard, images);
  // Tested against undefined rather than for truth, so that any number, even 0, marks a version
  // edit.
  const isVersionForm = versionNumber !== undefined;
  // Retrying is offered if either the first or the last frame has failed, but not during a version
  // edit.
  const canRetry = !isVersionForm && hasFailedFrame(storyboard);
  // Once a shot has a video, the button's text says that the change leads to a new rendering.
  const startEditKey = hasGeneratedVideo ? 'modify_storyboard_regenerate_video' : 'adjust_storyboard';

  // A running render blocks only the start of an edit: with a video being rendered the button is
  // disabled in the reading form, yet an edit that is already open can still be confirmed.
  // Selecting the shot needs a ready image and is hidden during an edit.
  const actions = (
    <>
      {!isVersionForm && (
        <ActionButton
          small
          primary={edited !== null}
          disabled={isBusy || (!edited && hasGeneratedVideo && detail.videoVersionBusy)}
          onClick={() => toggleEditing(workspace, storyboard)}
        >
          {t(edited ? 'confirm_adjust_storyboard' : startEditKey)}
        </ActionButton>
      )}
      {!edited && hasReadyImage(storyboard) && (
        <ActionButton small primary onClick={() => toggleStoryboardSelection(workspace, id)}>
          {t(detail.isSelected ? 'remove_storyboard_from_video' : 'storyboard_select_for_video')}
        </ActionButton>
      )}
    </>
  );

  // Only an edit of the storyboard itself that differs from the stored one counts as unsaved text.
  // A version edit doesn't, nor does an edit that is being submitted. The error is passed on only
  // during an edit, since storyboardEditError is shared by the whole workspace and could belong to
  // another storyboard. The image opens the original only in the state 'shown'; otherwise a frame
  // without a source takes its place.
  return (
    <DetailDialog
      label={storyboard.title}
      portrait={detail.isPortrait}
      hasUnsavedText={edited !== null && !isVersionForm && !isBusy && isStoryboardEdited(edited, storyboard)}
      error={edited ? detail.error : ''}
      actions={actions}
      onClose={() => closeStoryboard(workspace)}
    >
      <ShotFrame sequence={storyboard.sequence}>
        {imageState === 'shown' ? (
          <button
            type="button"
            aria-label={t('view_original_image')}
            onClick={() => workspace.set({ expandedImageId: id })}
          >
            <MvSceneImage large src={images.displayUrls[id]} />
          </button>
        ) : (
          <MvSceneImage large />
        )}
        <ImageStateBadge state={imageState} texts={IMAGE_STATE_TEXTS} />
      </ShotFrame>
      <p className="ai-mv-kicker">
        {isVersionForm ? t('video_version_number', { number: versionNumber }) : t('storyboard_kicker')} ·{' '}
        {timeRangeOf(storyboard)}
      </p>
      {edited ? (
        <StoryboardEditor edited={edited} showsMode={!isVersionForm} disabled={isBusy} />
      ) : (
        <StoryboardReading storyboard={storyboard} />
      )}
      {canRetry && (
        <>
          <MvImageModelSelect
            value={detail.imageModel}
            disabled={isBusy || detail.isRetrying}
            onChange={(storyboardImageModel) => workspace.set({ storyboardImageModel })}
          />
          <RetryFramesButton storyboard={storyboard} prices={prices} />
        </>
      )}
      {detail.isOriginalShown && (
        <OriginalImageViewer item={storyboard} onClose={() => workspace.set({ expandedImageId: '' })} />
      )}
    </DetailDialog>
  );
}

/** A storyboard's full-screen dialog, for reading and editing. */
export function MvStoryboardDetailDialog(props: DetailProps) {
  // Looked up by id in the current state, so the dialog follows updates to the storyboard, such as
  // a finished image. It disappears when the id matches nothing, for instance after the storyboard
  // has been removed.
  const storyboard = useWorkspaceState((state) =>
    state.storyboards.find(({ id }) => id === state.storyboardDetailId),
  );
  return storyboard ? <StoryboardDetail storyboard={storyboard} {...props} /> : null;
}
