/*
 * Gives a song's owner a cover button and one button that saves or publishes, depending on the
 * song's state. A single state value names the open dialog, so choosing to pick an image replaces
 * the cover options with the gallery. Publishing goes to the caller's own flow if there is one,
 * and otherwise through the introduction dialog, which requires a cover.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CoverOptions } from '@/components/overlays/CoverOptions/CoverOptions';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useLazyModule } from '@/lib/react/useLazyModule';
import type { SongDetail } from '../../model/songDetail';
import { PublishIntroDialog } from './PublishIntroDialog';

// Loaded on demand: the gallery is large, and most users of the sheet don't own the song.
const loadPicker = () => import('./CoverImagePicker');

export interface PublishProps {
  published?: boolean;
  saving?: boolean;
  publishing?: boolean;
  /** Saves a temporary song into the vault. */
  onSave?: () => void;
  /** If it rejects, the error's message is shown. */
  onPublish?: (intro: string) => unknown;
  /** Opens the caller's own publish flow in place of the introduction dialog. */
  onOpenPublish?: () => void;
}

interface OwnerActionsProps extends PublishProps {
  song: SongDetail;
  hasCover: boolean;
  onOpenCoverStudio: () => void;
  onCoverSet: () => void;
}

/**
 * The order matters: work in progress outranks the finished state, so a song that is both saving
 * and published reads "入库中...".
 */
function publishLabel(song: SongDetail, { saving, publishing, published }: PublishProps): string {
  if (saving) return '入库中...';
  if (publishing) return '发布中...';
  if (published) return '已发布';
  return song.isSaved ? '发布作品' : '保存入库';
}

/** The cover button and the save or publish button, with the dialogs that they open. */
export function OwnerActions({
  song,
  hasCover,
  onOpenCoverStudio,
  onCoverSet,
  ...publish
}: OwnerActionsProps) {
  const { published, saving, publishing = false, onSave, onPublish, onOpenPublish } = publish;
  const { t } = useTranslation('common');
  const { tip, showTip } = useTip();
  const [dialog, setDialog] = useState<'coverOptions' | 'imagePicker' | 'intro' | null>(null);
  // The module is requested once the picker is wanted. Until it has arrived, nothing is rendered
  // in its place, hence the check for both below.
  const picker = useLazyModule(loadPicker, dialog === 'imagePicker');
  const closeDialog = () => setDialog(null);

  // Hides the button only for a saved song that isn't published yet. A published one keeps its
  // disabled "已发布" label even if publishDisabled is set.
  const isUnpublishable = song.isSaved && !published && song.publishDisabled;
  const label = publishLabel(song, publish);
  // A saved song needs a way to publish and must not be published already; an unsaved one needs
  // onSave. Without this the button is shown but disabled.
  const hasAction = song.isSaved ? !published && Boolean(onPublish || onOpenPublish) : Boolean(onSave);

  // The caller's flow comes before the cover check, so it also opens for a song without a cover.
  // When the introduction dialog is chosen, onPublish exists, because hasAction requires one of
  // the two callbacks.
  function saveOrPublish(): void {
    if (!song.isSaved) onSave?.();
    else if (onOpenPublish) onOpenPublish();
    else if (hasCover) setDialog('intro');
    else showTip(t('tip.song_no_cover'));
  }

  return (
    <div className="sd-owner-row">
      <button type="button" className="music-sheet-button" onClick={() => setDialog('coverOptions')}>
        {hasCover ? '更换封面' : '创作封面'}
      </button>
      {!isUnpublishable && (
        <button
          type="button"
          className="music-sheet-button is-active"
          disabled={!hasAction || saving || publishing}
          aria-label={label}
          onClick={saveOrPublish}
        >
          {label}
        </button>
      )}

      {dialog === 'coverOptions' && (
        <CoverOptions
          classNames={{
            overlay: 'bottom-sheet-overlay sd-covopt-overlay sd-theme',
            panel: 'bottom-sheet sd-covopt-modal',
          }}
          onCreate={onOpenCoverStudio}
          onPick={() => setDialog('imagePicker')}
          onClose={closeDialog}
        />
      )}
      {dialog === 'imagePicker' && picker && (
        <picker.CoverImagePicker song={song} onCoverSet={onCoverSet} onClose={closeDialog} />
      )}
      {dialog === 'intro' && onPublish && (
        <PublishIntroDialog
          songId={song.id}
          publishing={publishing}
          onPublish={onPublish}
          onClose={closeDialog}
        />
      )}
      {tip}
    </div>
  );
}
