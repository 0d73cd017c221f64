import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useAudioChooser } from '@/components/audio/useAudioChooser';
import { MemoIcon } from '@/features/memo/MemoIcon';
import type { Travel } from './travel';

/** The message is at the very end of a long page. */
const reveal = (element: HTMLElement | null) => void element?.scrollIntoView({ block: 'nearest' });

export function ExportControls({ travel, onExport }: { travel: Travel; onExport(): void }) {
  const { t } = useTranslation('common');
  const sound = useStore(travel.store, (state) => state.sound);
  const message = useStore(travel.store, (state) => state.message);
  const isExporting = useStore(travel.store, (state) => state.isExporting);
  const hasImages = useStore(travel.store, (state) => state.images.length > 0);
  const chooser = useAudioChooser(travel.chooseSound);

  let busyText = '';
  if (isExporting) busyText = '正在生成视频…';
  else if (sound && !sound.isReady) busyText = '音频准备中…';

  return (
    <>
      <input {...chooser.inputProps} />
      <div className="travel-sound">
        <button type="button" onClick={chooser.open}>
          <MemoIcon name="waves" size={24} />
          <span>
            导出声音
            <small>{sound?.name ?? '可选：选择一段音乐或留声'}</small>
          </span>
        </button>
        {sound && (
          <button
            type="button"
            className="button button--small"
            disabled={isExporting}
            onClick={travel.removeSound}
          >
            {t('btn.remove')}
          </button>
        )}
      </div>
      <button
        type="button"
        className="button button--primary"
        disabled={!hasImages || busyText !== ''}
        onClick={onExport}
      >
        {busyText || '导出带声音视频'}
      </button>
      {message && (
        <p ref={reveal} className="error-box" role="status">
          {message}
        </p>
      )}
    </>
  );
}
