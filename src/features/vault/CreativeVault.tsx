import { Suspense, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { ImageGallery } from '@/components/media/ImageGallery/ImageGallery';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { useToast } from '@/lib/react/useToast';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { MemoNotices } from './memo/MemoNotices';
import { MemoGrid, type MemoLoad } from './memoGrid/MemoGrid';
import { useVaultMemos } from './memoGrid/useVaultMemos';
import { musicStats } from './model/musicList';
import { findSection } from './model/sectionOrder';
import { memoStats, sumStats, type VaultStats } from './model/stats';
import { MusicSection } from './music/MusicSection';
import { useMusicView } from './music/useMusicView';
import { useVaultMusic } from './music/useVaultMusic';
import { VaultMvSection } from './mv/VaultMvSection';
import { usePublishTarget } from './overlay/usePublishTarget';
import { useSlide } from './overlay/useSlide';
import { VaultFrame } from './overlay/VaultFrame';
import { VaultGuide } from './overlay/VaultGuide';
import { VaultSummary } from './overlay/VaultSummary';
import { PlaylistStrip } from './playlists/PlaylistStrip';
import { useVaultPlaylists } from './playlists/useVaultPlaylists';
import { SectionList } from './sections/SectionList';
import { useSections } from './sections/useSections';

const PublishWork = lazyComponent(() => import('@/features/publish/PublishWork'));
const loadViewer = () => import('./memo/VaultEntryViewer');

const TOAST_MS = 2200;

export interface CreativeVaultProps {
  isOpen?: boolean;
  onClose?: () => void;
  /** The memos are passed in; the vault loads everything else itself. */
  entries: readonly DiaryEntry[];
  entriesLoad: MemoLoad;
  /** Called instead of opening the built-in viewer. */
  onEntryClick?: (entry: DiaryEntry) => void;
  /** The caller has to store the new text and pass it back in `entries`. */
  onEditEntry?: (id: string, text: string) => void;
  onDeleteMusic?: (id: string) => void;
  onMusicUpdated?: (item: MusicVaultItem) => void;
  /** The id of a section to open. */
  initialExpand?: string | null;
  /** A task hint to show once: "cover", "publish", "playlist" or "subscribe". */
  guide?: string | null;
  /** Set it to false if the vault is a page of its own, so that the router handles the back button. */
  interceptBack?: boolean;
}

/**
 * Everything that the user has stored: music, memos, MVs and images. Its state is kept while it is closed.
 */
export function CreativeVault(props: CreativeVaultProps) {
  const {
    isOpen = false,
    interceptBack = true,
    onClose,
    initialExpand,
    onDeleteMusic,
    onMusicUpdated,
  } = props;
  const { t } = useTranslation('memo');
  const navigate = useNavigate();
  const { isDrawn, ...slide } = useSlide(isOpen);
  const { toast, show: showToast } = useToast(TOAST_MS);
  const sections = useSections();
  const memos = useVaultMemos(props.entries);
  const viewer = useLazyModule(loadViewer, Boolean(memos.viewed));
  const music = useVaultMusic({ isOpen, onDeleteMusic, onMusicUpdated, showToast });
  const musicView = useMusicView();
  const playlists = useVaultPlaylists(isOpen);
  const { openPublish, dialog: publishDialog } = usePublishTarget(music.actions.applyPublishedMusic);
  const [mvStats, setMvStats] = useState<VaultStats | null>(null);
  const [imageStats, setImageStats] = useState<VaultStats | null>(null);

  const { setOpen: setSectionOpen } = sections;
  useEffect(() => {
    const section = findSection(initialExpand);
    if (isOpen && section) setSectionOpen(section.id, true);
  }, [isOpen, initialExpand, setSectionOpen]);

  function close(): void {
    memos.closeViewer();
    publishDialog?.props.onClose();
    if (isOpen) onClose?.();
  }

  function leaveFor(path: string): void {
    if (interceptBack) onClose?.();
    navigate(path);
  }

  const contents = {
    music: {
      count: music.items.length,
      body: (
        <MusicSection
          music={music}
          view={musicView}
          openPublish={openPublish}
          onLeave={leaveFor}
          playlistStrip={
            <PlaylistStrip
              playlists={playlists}
              music={music}
              openPublish={openPublish}
              showToast={showToast}
            />
          }
        />
      ),
    },
    diary: {
      count: props.entries.length,
      body: (
        <MemoGrid
          entries={props.entries}
          load={props.entriesLoad}
          onOpen={props.onEntryClick ?? memos.view}
        />
      ),
    },
    mv: {
      count: mvStats?.total ?? 0,
      hasMore: mvStats?.hasMore,
      body: (
        <VaultMvSection
          open={sections.isOpen('mv')}
          active={isOpen}
          onStats={setMvStats}
          onOpenPublish={(item) => openPublish('mv', item.id, item)}
        />
      ),
    },
    image: {
      count: imageStats?.total ?? 0,
      hasMore: imageStats?.hasMore,
      body: (
        <ImageGallery scope="image" open={sections.isOpen('image')} active={isOpen} onStats={setImageStats} />
      ),
    },
  };
  const stats = sumStats([
    music.list.data ? musicStats(music.items) : null,
    (props.entriesLoad.error || props.entriesLoad.loading) && props.entries.length === 0
      ? null
      : memoStats(props.entries),
    mvStats,
    imageStats,
  ]);

  return (
    <>
      {isDrawn && (
        <VaultFrame {...slide} isOpen={isOpen} isPage={!interceptBack} onClose={close}>
          <SectionList sections={sections} contents={contents} />
          <VaultSummary active={isOpen} stats={stats} onPublish={() => openPublish()} />
        </VaultFrame>
      )}
      {memos.viewed && viewer && (
        <viewer.VaultEntryViewer
          key={memos.viewed.id}
          entry={memos.viewed}
          onClose={memos.closeViewer}
          onDelete={memos.remove}
          onEdit={props.onEditEntry}
        />
      )}
      {isOpen && publishDialog && (
        <Suspense>
          <PublishWork mode="modal" key={publishDialog.key} {...publishDialog.props} />
        </Suspense>
      )}
      {isOpen && memos.viewed?.editBase === undefined && <MemoNotices entries={props.entries} />}
      <NoticeDialog
        open={memos.deleteFailed}
        title={t('vault.memo_delete.failed_title')}
        message={t('vault.memo_delete.failed')}
        onClose={memos.clearFailure}
      />
      <VaultGuide
        isOpen={isOpen}
        guide={props.guide}
        onCreatePlaylist={() => playlists.setNaming(true)}
        showToast={showToast}
      />
      {toast &&
        createPortal(
          <div className="vault-toast" role="status">
            {toast.message}
          </div>,
          document.body,
        )}
    </>
  );
}

/** @alias For `lazy`. */
export default CreativeVault;
