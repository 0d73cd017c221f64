/*
 * Lets the user add images to a post, see them and remove them. The parent owns the list of ids:
 * each addition or removal reaches it through onChange as a new array, and nothing is kept here. A
 * chosen file becomes an id through pickImage, and the preview turns that id back into a URL to
 * show.
 */
import { useTranslation } from 'react-i18next';
import { useImageChooser } from '@/components/media/useImageChooser';
import { dropPickedImages, pickImage, usePickedImageUrl } from '@/state/pickedImages';

const MAX_IMAGES = 9;

interface ImagePickerProps {
  /** The ids of the picked images. */
  images: string[];
  onChange: (images: string[]) => void;
}

export function ImagePicker({ images, onChange }: ImagePickerProps) {
  const { t } = useTranslation('social');
  const chooser = useImageChooser({
    multiple: true,
    // With 7 images in the list, slice(0, 2) takes two of the chosen files, and the others never
    // reach pickImage.
    onChoose: (files) => onChange([...images, ...files.slice(0, MAX_IMAGES - images.length).map(pickImage)]),
  });

  function remove(id: string): void {
    // Taking the id out of the list wouldn't by itself reach the picked images' own state.
    dropPickedImages([id]);
    onChange(images.filter((other) => other !== id));
  }

  return (
    <div className="compose-images">
      <input {...chooser.inputProps} />
      {images.length < MAX_IMAGES && (
        <button type="button" className="compose-add-image" onClick={chooser.open}>
          <b aria-hidden="true">+</b>
          {t('btn_add_image')}
        </button>
      )}
      {images.map((id, index) => (
        <Preview key={id} id={id} position={index + 1} onRemove={() => remove(id)} />
      ))}
    </div>
  );
}

function Preview({ id, position, onRemove }: { id: string; position: number; onRemove: () => void }) {
  const { t } = useTranslation('social');
  const url = usePickedImageUrl(id);
  return (
    <div className="compose-preview">
      {url && <img src={url} alt={t('alt_upload_preview')} decoding="async" />}
      <button type="button" aria-label={t('remove_image_aria', { count: position })} onClick={onRemove}>
        <span>✕</span>
      </button>
    </div>
  );
}
