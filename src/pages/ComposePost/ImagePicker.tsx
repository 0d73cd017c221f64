import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { objectUrlOwner } from '@/lib/media/objectUrls';
import { useFileChooser } from '@/lib/react/useFileChooser';

const MAX_IMAGES = 9;

export interface PickedImage {
  file: File;
  previewUrl: string;
}

interface ImagePickerProps {
  images: PickedImage[];
  onChange: (images: PickedImage[]) => void;
}

export function ImagePicker({ images, onChange }: ImagePickerProps) {
  const { t } = useTranslation('social');
  const [urls] = useState(objectUrlOwner);
  useEffect(() => urls.revokeAll, [urls]);

  const chooser = useFileChooser({
    accept: 'image/*',
    multiple: true,
    onChoose(files) {
      const kept = files.slice(0, MAX_IMAGES - images.length);
      onChange([...images, ...kept.map((file) => ({ file, previewUrl: urls.create(file) }))]);
    },
  });

  function remove(image: PickedImage): void {
    urls.revoke(image.previewUrl);
    onChange(images.filter((other) => other !== image));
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
      {images.map((image, index) => (
        <div key={image.previewUrl} className="compose-preview">
          <img src={image.previewUrl} alt={t('alt_upload_preview')} decoding="async" />
          <button
            type="button"
            aria-label={t('remove_image_aria', { count: index + 1 })}
            onClick={() => remove(image)}
          >
            <span>✕</span>
          </button>
        </div>
      ))}
    </div>
  );
}
