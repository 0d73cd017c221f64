import type { ReactNode } from 'react';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { Dialog } from '@/components/overlays/Dialog';
import type { VaultImageSource } from '@/services/mv/model/generation/vaultReference';
import './VaultImagePicker.css';

interface VaultImagePickerProps {
  title: string;
  confirmLabel: string;
  /** Lists the MV vault's images first. */
  prioritizeMv?: boolean;
  onPick(imageId: string, source: VaultImageSource): void;
  onClose(): void;
  /** Other images to pick from, above those of the vault. */
  children?: ReactNode;
}

/** A dialog for picking one of the user's generated or uploaded images. It is open while mounted. */
export function VaultImagePicker({
  title,
  confirmLabel,
  prioritizeMv,
  onPick,
  onClose,
  children,
}: VaultImagePickerProps) {
  return (
    <Dialog label={title} onClose={onClose} classNames={{ panel: 'dialog-panel mv-image-picker' }}>
      <ImageGallery
        open
        selectionMode
        selectionSources="all"
        scope="all"
        strictThumbnailCards
        prioritizeMv={prioritizeMv}
        selectionTitle={title}
        confirmLabel={confirmLabel}
        onSelectImage={(url, imageId, source) => {
          // Only the id is used: the image is loaded again with it.
          if (url.startsWith('blob:')) URL.revokeObjectURL(url);
          onPick(imageId, source);
        }}
        onCancelSelection={onClose}
      >
        {children}
      </ImageGallery>
    </Dialog>
  );
}
