import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { type FileChooserOptions, useFileChooser } from '@/lib/react/useFileChooser';

/** Chooses images on the device, and says so if another kind of file was chosen. */
export function useImageChooser(options: Pick<FileChooserOptions, 'multiple' | 'onChoose'>) {
  const { t } = useTranslation('common');
  return useFileChooser({
    ...options,
    accept: 'image/*',
    onRefuse: () => showPassingTip(t('error.image_unreadable')),
  });
}
