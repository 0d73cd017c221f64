import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import type { MvVideoOverlay } from '@/components/media/MvVideoOverlay/MvVideoOverlay';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { useLatest } from '@/lib/react/useLatest';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { ApiError } from '@/services/api/replies';
import { resolveAiContentKind } from '@/services/media/model/aiProvenance';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { type MvVaultItem, mvPosterUrl, mvVideoUrl } from '@/services/vault/model/mvItem';
import { listVaultMvs } from '@/services/vault/mvVault';
import { useAuth } from '@/state/auth';
import { mvColumns } from '../model/mvColumns';
import { sumStats, type VaultStats } from '../model/stats';
import { useOpeningLoad } from '../overlay/useOpeningLoad';
import { VaultTabs } from '../overlay/VaultTabs';
import { describeMv, type MvListTab } from './describeMv';
import { MvCard } from './MvCard';
import { type Notice, useMvDeletion } from './useMvDeletion';
import { useMvDownload } from './useMvDownload';
import './VaultMvSection.css';

const loadVideoOverlay = () => import('@/components/media/MvVideoOverlay/MvVideoOverlay');

interface VaultMvSectionProps {
  /** Whether the section is expanded. */
  open: boolean;
  /** Whether the vault is open. */
  active: boolean;
  onStats: (stats: VaultStats | null) => void;
  onOpenPublish: (item: MvVaultItem) => void;
}

/** The items of one tab, and the placeholder for an empty list. */
function useMvList(tab: MvListTab, isOpen: boolean) {
  const { t } = useTranslation('memo');
  const { data, loading, error, setData, reload } = useOpeningLoad(isOpen, (signal) =>
    listVaultMvs(`mv_${tab}`, signal),
  );

  function placeholder() {
    if (error && !data) {
      const refusal = error instanceof ApiError ? error.body : error;
      const text = friendlyErrorMessage(refusal, t(`vault.mv_${tab}_load_error`));
      return <LoadFailed text={text} onRetry={reload} />;
    }
    return <p className="vault-note">{t(`vault.mv_${tab}_${loading ? 'loading' : 'empty'}`)}</p>;
  }
  const items = data ?? [];
  return {
    items,
    /** Undefined if the list couldn't be loaded. */
    count: error && !data ? undefined : items.length,
    placeholder: data?.length ? null : placeholder(),
    remove: (id: string) => setData((all) => all?.filter((item) => item.id !== id)),
  };
}

/** Finished MVs, the clips of MV projects, and images saved for them. */
export function VaultMvSection({ open, active, onStats, onOpenPublish }: VaultMvSectionProps) {
  const { t } = useTranslation('memo');
  const lists = { works: useMvList('works', active), materials: useMvList('materials', active) };
  const [tab, setTab] = useState<MvListTab | 'assets'>('works');
  const [assetStats, setAssetStats] = useState<VaultStats | null>(null);
  const [playing, setPlaying] = useState<{ item: MvVaultItem; tab: MvListTab } | null>(null);
  const [notice, setNotice] = useState<Notice | null>(null);
  const video = useLazyModule(loadVideoOverlay, open);
  const download = useMvDownload(setNotice);
  const deletion = useMvDeletion((id) => {
    lists.works.remove(id);
    lists.materials.remove(id);
    setPlaying(null);
  }, setNotice);

  const [works, materials] = [lists.works.count, lists.materials.count];
  const latestOnStats = useLatest(onStats);
  useEffect(() => {
    const videos = [works, materials].map((count) =>
      count === undefined ? null : { total: count, pending: 0, saved: count },
    );
    latestOnStats.current(sumStats([...videos, assetStats]));
  }, [works, materials, assetStats, latestOnStats]);

  function renderList(listTab: MvListTab) {
    const { items, placeholder } = lists[listTab];
    if (placeholder) return placeholder;
    if (!open) return null;
    const [left, right] = mvColumns(items).map((column) =>
      column.map((item) => (
        <MvCard
          key={item.id}
          item={item}
          tab={listTab}
          deletion={deletion}
          download={download}
          onOpen={() => setPlaying({ item, tab: listTab })}
          onPublish={() => onOpenPublish(item)}
        />
      )),
    );
    return (
      <div className="vault-mvs-columns">
        <div>{left}</div>
        <div>{right}</div>
      </div>
    );
  }

  const tabs = [
    { id: 'works', label: t('vault.mv_works'), count: works },
    { id: 'materials', label: t('vault.mv_materials'), count: materials },
    { id: 'assets', label: t('vault.mv_assets'), count: assetStats?.total },
  ] as const;

  return (
    <div className="vault-mvs">
      <VaultTabs label={t('vault.sections.mv.title')} tabs={tabs} current={tab} onChoose={setTab} />
      {tab !== 'assets' && renderList(tab)}
      {/* Always mounted, so that the number of images is known before the tab is opened. */}
      <div hidden={tab !== 'assets'}>
        <ImageGallery scope="mv" open={open && tab === 'assets'} active={active} onStats={setAssetStats} />
      </div>

      {playing && video && (
        <PlayingMv {...playing} Overlay={video.MvVideoOverlay} onClose={() => setPlaying(null)} />
      )}
      <ConfirmDialog {...deletion.confirmation} />
      {notice && <NoticeDialog open {...notice} onClose={() => setNotice(null)} />}
    </div>
  );
}

interface PlayingMvProps {
  item: MvVaultItem;
  tab: MvListTab;
  Overlay: typeof MvVideoOverlay;
  onClose: () => void;
}

function PlayingMv({ item, tab, Overlay, onClose }: PlayingMvProps) {
  const { t } = useTranslation('memo');
  const { profile } = useAuth();
  const { title, type, ratio, details } = describeMv(item, tab, t);
  return (
    <Overlay
      src={mvVideoUrl(item)}
      poster={mvPosterUrl(item)}
      title={title}
      aspectRatio={ratio}
      badge={type}
      details={details}
      aiKind={resolveAiContentKind(item.metadata, 'synthesized')}
      authorName={profile?.display_name || 'VESARO'}
      authorAvatarUrl={profile?.avatar_url}
      onClose={onClose}
    />
  );
}
