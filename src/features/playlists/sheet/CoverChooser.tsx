/*
 * Runs the choice of a playlist cover in two steps. The options come first; choosing to pick an
 * image swaps them for the gallery, and a selected image goes through the submission hook to the
 * caller's save function. Creating a cover is left entirely to the caller.
 */
import { useState } from 'react';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { CoverOptions } from '@/components/overlays/CoverOptions/CoverOptions';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { errorText } from '@/services/api/errorText';
import { warn } from './usePlaylistEditor';

interface CoverChooserProps {
  onCreate: () => void;
  /**
   * Must reject when saving fails, because the message shown to the user is made from that
   * rejection.
   */
  onPick: (url: string, imageId: string) => Promise<void>;
  onClose: () => void;
}

/** Asks whether to create a new cover or to pick an image, and then shows the image vault. */
export function CoverChooser({ onCreate, onPick, onClose }: CoverChooserProps) {
  // Moves one way: cancelling the gallery closes the whole chooser and doesn't lead back to the
  // options.
  const [isPicking, setPicking] = useState(false);
  const { tip, showTip } = useTip();
  // Logs the error and returns the text for the tip, which is rendered beside the gallery because
  // that is where a submission starts.
  const { submit } = useSubmission(showTip, (error) => {
    warn('设置封面失败', error);
    return errorText(error, '设置封面失败，请重试');
  });

  if (isPicking) {
    return (
      <BottomSheet label="到仓库选择" classNames={{ panel: 'pls-gallery' }} onClose={onClose}>
        <ImageGallery
          open
          selectionMode
          confirmLabel="设为歌单封面"
          onSelectImage={(url, imageId) => submit(() => onPick(url, imageId), onClose)}
          onCancelSelection={onClose}
        />
        {tip}
      </BottomSheet>
    );
  }
  return <CoverOptions onCreate={onCreate} onPick={() => setPicking(true)} onClose={onClose} />;
}
