import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { ImageIcon, UploadIcon } from '@/features/generation/images/icons';
import { StudioSection } from '@/features/generation/images/Studio';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { MAX_REFERENCE_IMAGES } from '@/services/media/model/imageBatch';
import { referenceLabel } from './model/mentions';
import { ReferenceImage } from './ReferenceImage';
import type { PromptMentions } from './usePromptMentions';
import { REFERENCE_FILE_TYPES, type References } from './useReferences';
import './ReferenceSection.css';

export function ReferenceSection({
  references,
  mentions,
}: {
  references: References;
  mentions: PromptMentions;
}) {
  const { t } = useTranslation('developImage');
  const [isPicking, setPicking] = useState(false);
  const chooser = useFileChooser({
    accept: REFERENCE_FILE_TYPES.join(','),
    multiple: true,
    onChoose: references.addFiles,
  });
  const closePicker = () => setPicking(false);

  function remove(index: number): void {
    mentions.forget(index);
    references.remove(index);
  }

  return (
    <StudioSection number="01-B" title={t('sec_subject')}>
      <p className="develop-reference-guide">
        <strong>{t('subject_title')}</strong>
        {t('subject_desc')}
      </p>
      <div className="develop-references">
        {references.list.map((reference, index) => (
          <div key={reference.key} className="develop-reference">
            <button type="button" className="develop-reference-image" onClick={() => mentions.append(index)}>
              <ReferenceImage reference={reference} />
              <span>{referenceLabel(index)}</span>
            </button>
            <button
              type="button"
              className="develop-reference-remove"
              aria-label={t('ref_remove', { n: index + 1 })}
              onClick={() => remove(index)}
            >
              ×
            </button>
          </div>
        ))}
        {references.list.length < MAX_REFERENCE_IMAGES && (
          <>
            <button
              type="button"
              className="develop-reference-add"
              disabled={references.compressing}
              onClick={chooser.open}
            >
              <UploadIcon />
              {t(references.compressing ? 'compressing' : 'ref_add_local')}
            </button>
            <button type="button" className="develop-reference-add" onClick={() => setPicking(true)}>
              <ImageIcon />
              {t('ref_add_vault')}
            </button>
          </>
        )}
      </div>
      <input {...chooser.inputProps} />
      {isPicking && (
        <BottomSheet
          label={t('ref_picker_title')}
          classNames={{ panel: 'bottom-sheet develop-reference-picker' }}
          onClose={closePicker}
        >
          <ImageGallery
            open
            selectionMode
            selectionSources="all"
            scope="all"
            selectionTitle={t('ref_picker_title')}
            confirmLabel={t('ref_picker_confirm')}
            onSelectImage={(url, id, source) => {
              references.addFromVault(url, id, source);
              closePicker();
            }}
            onCancelSelection={closePicker}
          />
        </BottomSheet>
      )}
    </StudioSection>
  );
}
