import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { countProgress } from '../run/progress';
import { useMusicPage } from '../store/hooks';
import './Banners.css';

const BusyBanner = ({ text }: { text: string }) => (
  <p className="vm-banner vm-banner--busy" role="status">
    {text}
  </p>
);

const Notice = ({ text }: { text: string }) => (
  <p className="vm-banner" role="status">
    {text}
  </p>
);

export function ProgressBanner() {
  const { t } = useTranslation('music');
  const progress = useMusicPage((state) => state.progress);
  const counts = progress && countProgress(progress);
  if (!counts?.completed || !counts.remaining) return null;
  return <BusyBanner text={t('gen_batch_in_progress', counts)} />;
}

export function MessageBanners() {
  const { t } = useTranslation('music');
  const generating = useMusicPage((state) => state.generating);
  const recovering = useMusicPage((state) => state.recovering);
  const error = useMusicPage((state) => state.error);
  const notice = useMusicPage((state) => state.notice);
  const unsentSongs = useMusicPage((state) => state.unsentSongs);
  if (generating) return null;
  return (
    <>
      {recovering && <BusyBanner text={t('gen_recovering')} />}
      <ErrorLine text={error} reveal />
      {notice && <Notice text={notice} />}
      {unsentSongs > 0 && <Notice text={t('gen_unsent', { songs: unsentSongs })} />}
    </>
  );
}
