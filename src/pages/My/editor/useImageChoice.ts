import { useImageChooser } from '@/components/media/useImageChooser';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { useKeptState } from '@/state/keptState';
import { dropPickedImages, pickImage, readPickedImage, usePickedImageUrl } from '@/state/pickedImages';

/** An image field: it previews the stored image until a file is chosen, which is kept until it is saved. */
export function useImageChoice(kind: 'avatar' | 'cover', storedUrl: unknown) {
  const [id, setId, forgetId] = useKeptState(`profile-${kind}`, '');
  const pickedUrl = usePickedImageUrl(id);
  const chooser = useImageChooser({
    onChoose([file]) {
      if (id) dropPickedImages([id]);
      setId(pickImage(file));
    },
  });

  return {
    ...chooser,
    isChosen: id !== '',
    previewUrl: pickedUrl || resolveImageUrl(storedUrl),
    read: async () => (id ? readPickedImage(id) : undefined),
    forget(): void {
      if (!id) return;
      dropPickedImages([id]);
      forgetId(id);
    },
  };
}
