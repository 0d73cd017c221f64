import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';

export function SongDurationAdviceNotice({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation('aiMvVideo');
  const message = (
    <>
      {t('mv_song_duration_advice_prefix')}
      <Link to="/audio-lab" onClick={onClose}>
        {t('audio_lab_link')}
      </Link>
      {t('mv_song_duration_advice_suffix')}
    </>
  );
  return (
    <NoticeDialog
      open={open}
      title={t('mv_song_duration_advice_title')}
      message={message}
      onClose={onClose}
    />
  );
}
