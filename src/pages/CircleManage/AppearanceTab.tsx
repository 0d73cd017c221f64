/*
 * Lets the pathfinder replace the circle's avatar and cover. Each has an ImageField whose button
 * opens a file chooser, and the chosen file goes to management.replaceImage with its kind. The
 * preview is drawn from management.circle, so it changes when that does and not when a file is
 * chosen.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useImageChooser } from '@/components/media/useImageChooser';
import { CircleCover, CircleEmblem } from '@/features/circles/CircleParts';
import type { CircleImageKind, CircleManagement } from './useCircleManagement';

export function AppearanceTab({ management }: { management: CircleManagement }) {
  const { circle } = management;
  return (
    <>
      <ImageField
        kind="avatar"
        management={management}
        preview={circle?.avatar_url && <CircleEmblem circle={circle} width={200} name={circle.name} />}
      />
      <ImageField
        kind="cover"
        management={management}
        preview={circle?.cover_url && <CircleCover circle={circle} />}
      />
    </>
  );
}

interface ImageFieldProps {
  kind: CircleImageKind;
  preview: ReactNode;
  management: CircleManagement;
}

/**
 * isUploading is common to both fields: while an avatar is uploaded, the cover's button is
 * disabled too.
 */
function ImageField({ kind, preview, management: { isUploading, replaceImage } }: ImageFieldProps) {
  const { t } = useTranslation('circles');
  const chooser = useImageChooser({ onChoose: ([file]) => replaceImage(kind, file) });
  // Without a preview the key depends on the kind: 'cover' gives manage_upload_cover_hint.
  const hint = t(preview ? 'manage_change' : `manage_upload_${kind}_hint`);

  return (
    <section>
      <h2 className="circle-manage-section">{t(`manage_section_${kind}`)}</h2>
      <button type="button" className="circle-manage-upload" disabled={isUploading} onClick={chooser.open}>
        {preview || <b aria-hidden="true">+</b>}
        <span className="circle-manage-upload-hint">{isUploading ? t('manage_uploading') : hint}</span>
      </button>
      <input {...chooser.inputProps} />
    </section>
  );
}
