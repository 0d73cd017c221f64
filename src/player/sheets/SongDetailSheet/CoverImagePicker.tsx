import { useState } from 'react';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { Dialog } from '@/components/overlays/Dialog';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { setMusicCover } from '@/services/music/musicLibrary';
import type { SongDetail } from '../../model/songDetail';

interface CoverImagePickerProps {
  song: SongDetail;
  onCoverSet: () => void;
  onClose: () => void;
}

export function CoverImagePicker({ song, onCoverSet, onClose }: CoverImagePickerProps) {
  const [busy, setBusy] = useState(false);
  const { tip, showTip } = useTip();
  const visit = useLatestOnly();

  async function setCover(url: string, imageId: string): Promise<void> {
    if (busy) return;
    const isOpen = visit.watch();
    setBusy(true);
    try {
      await setMusicCover(song.id, url, song.isSaved, 'generated', imageId);
      if (isOpen()) onCoverSet();
    } catch (error) {
      console.warn('[SongDetailSheet] 设置封面失败', error);
      const tell = isOpen() ? showTip : showPassingTip;
      tell(errorText(error, '设置封面失败，请重试'));
    } finally {
      setBusy(false);
    }
  }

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
