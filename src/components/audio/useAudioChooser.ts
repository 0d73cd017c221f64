import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { SONG_FILES } from './songFiles';

/** Chooses a song or recording on the device, and says so if another kind of file was chosen. */
export function useAudioChooser(onChoose: (file: File) => void) {
  const { t } = useTranslation('common');
  return useFileChooser({
    accept: SONG_FILES,
    onChoose: ([file]) => onChoose(file),
    onRefuse: () => showPassingTip(t('error.file_unreadable')),
  });
}
