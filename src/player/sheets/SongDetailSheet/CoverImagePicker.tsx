/*
 * Lets the owner choose an existing image from the gallery as the song's cover. The choice is
 * submitted to the server, onCoverSet follows a success, and a failure is logged and shown as a
 * tip inside the dialog, which stays open for another try.
 */
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { Dialog } from '@/components/overlays/Dialog';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { errorText } from '@/services/api/errorText';
import { setMusicCover } from '@/services/music/musicLibrary';
import type { SongDetail } from '../../model/songDetail';

interface CoverImagePickerProps {
  song: SongDetail;
  onCoverSet: () => void;
  onClose: () => void;
}

export function CoverImagePicker({ song, onCoverSet, onClose }: CoverImagePickerProps) {
  const { tip, showTip } = useTip();
  const { submit } = useSubmission(showTip, (error) => {
    console.warn('[SongDetailSheet] 设置封面失败', error);
    return errorText(error, '设置封面失败，请重试');
  });
  // The song's isSaved flag goes along with its id, so the song must be the one that the sheet
  // currently shows.
  const setCover = (url: string, imageId: string) =>
    submit(() => setMusicCover(song.id, url, song.isSaved, 'generated', imageId), onCoverSet);

  return (
    <Dialog
      label="设为歌曲封面"
      onClose={onClose}
      classNames={{ overlay: 'sd-imgpick-overlay', panel: 'sd-imgpick' }}
    >
      <ImageGallery
        open
        selectionMode
        confirmLabel="设为歌曲封面"
        onSelectImage={setCover}
        onCancelSelection={onClose}
      />
      {tip}
    </Dialog>
  );
}
