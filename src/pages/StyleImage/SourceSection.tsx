import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StudioSection } from '@/features/generation/images/Studio';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { useDropTarget, usePastedImage } from './imageInput';
import type { PixelArt } from './usePixelArt';
import { VaultImagePicker } from './VaultImagePicker';
import './SourceSection.css';

function Caption({ mark, name, hint }: { mark: string; name: string; hint: string }) {
  return (
    <>
      <span className="style-source-mark" aria-hidden="true">
        {mark}
      </span>
      <span>
        {name}
        <small>{hint}</small>
      </span>
    </>
  );
}

export function SourceSection({ art }: { art: PixelArt }) {
  const { t } = useTranslation('styleImage');
  const [isPicking, setPicking] = useState(false);
  const chooser = useFileChooser({ accept: 'image/*', onChoose: ([file]) => art.loadFile(file) });
  const dropTarget = useDropTarget(art.loadFile);
  usePastedImage(art.loadFile);

  return (
    <StudioSection number="01" title={t('sec_style')}>
      <div className="style-sources">
        <div role="tablist" aria-label={t('sec_style')}>
          <button type="button" role="tab" aria-selected className="style-source">
            <Caption mark="PX" name={t('style_pixel_name')} hint={t('style_pixel_desc')} />
          </button>
        </div>
        <fieldset aria-label={t('source_actions_aria')}>
          <button type="button" className="style-source" onClick={chooser.open} {...dropTarget}>
            <Caption mark="⊞" name={t('source_local')} hint={t('source_local_hint')} />
          </button>
          <button type="button" className="style-source" onClick={() => setPicking(true)}>
            <Caption mark="▦" name={t('source_vault')} hint={t('source_vault_hint')} />
          </button>
        </fieldset>
      </div>
      <input {...chooser.inputProps} />
      {isPicking && (
        <VaultImagePicker
          onClose={() => setPicking(false)}
          onPick={(item) => {
            setPicking(false);
            art.loadVaultItem(item);
          }}
        />
      )}
    </StudioSection>
  );
}
