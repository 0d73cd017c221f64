import { useTranslation } from 'react-i18next';
import { Menu, type MenuItem } from '@/components/controls/Menu/Menu';
import { MvVideoPoster } from '@/components/media/MvVideoPoster/MvVideoPoster';
import { type MvVaultItem, mvCardPosterUrl, mvPosterShape, mvVideoUrl } from '@/services/vault/model/mvItem';
import { MoreIcon } from '../icons';
import { describeMv, type MvListTab } from './describeMv';
import type { MvDeletion } from './useMvDeletion';
import type { MvDownload } from './useMvDownload';
import './MvCard.css';

interface MvCardProps {
  item: MvVaultItem;
  tab: MvListTab;
  deletion: MvDeletion;
  download: MvDownload;
  onOpen: () => void;
  onPublish: () => void;
}

export function MvCard({ item, tab, deletion, download, onOpen, onPublish }: MvCardProps) {
  const { t } = useTranslation('memo');
  const { title, type, ratio, duration, summary, date } = describeMv(item, tab, t);
  const isDownloading = download.downloadingId === item.id;
  const isChecking = deletion.checkingId === item.id;

  const menuItems: MenuItem[] = [
    { id: 'publish', label: t('vault.mv_actions.publish'), onSelect: onPublish },
    {
      id: 'download',
      label: t(isDownloading ? 'vault.mv_actions.downloading' : 'vault.mv_actions.download'),
      disabled: isDownloading,
      onSelect: () => download.start(item),
    },
    {
      id: 'delete',
      label: t(isChecking ? 'vault.mv_delete.checking' : 'vault.mv_delete.button'),
      danger: true,
      disabled: deletion.isDeleting || isChecking || isDownloading,
      onSelect: () => deletion.check(item),
    },
  ];

  return (
    <article className="mv-tile">
      <button
        type="button"
        className="mv-tile-open"
        aria-label={t('vault.mv_open_detail', { title })}
        onClick={onOpen}
      >
        <MvVideoPoster
          src={mvVideoUrl(item)}
          imageSrc={mvCardPosterUrl(item)}
          cacheKey={`mv-vault:${item.id}:poster`}
          aspectRatio={mvPosterShape(item)}
        >
          <span className="mv-tile-chip mv-tile-type">{type}</span>
          <span className="mv-tile-chip mv-tile-ratio">{ratio}</span>
          {duration && <span className="mv-tile-chip mv-tile-duration">{duration}</span>}
        </MvVideoPoster>
        <span className="mv-tile-texts">
          <strong dir="auto">{title}</strong>
          <small>{summary}</small>
          {date && <small>{date}</small>}
        </span>
      </button>
      <Menu
        placement="beside"
        label={t('vault.mv_actions.settings_aria', { title })}
        tooltip={t('vault.mv_actions.settings')}
        items={menuItems}
      >
        <MoreIcon />
      </Menu>
    </article>
  );
}
