/*
 * Shows a separated song as one card with a row for each stem, which can be played on its own. The
 * caller owns the expansion and the deletion, and the card holds only whether the confirmation is
 * open. Each row compares its track id with the player's current track, so playback started
 * elsewhere under the same id shows here too.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Menu } from '@/components/controls/Menu/Menu';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import {
  type MusicVaultItem,
  type StemEntry,
  stemGroupTitle,
  stemsOf,
  stemTrackTitle,
} from '@/services/vault/model/musicItem';
import { useAuth } from '@/state/auth';
import { useMusicPlayerControls } from '@/state/playerControls';
import { ChevronDownIcon, MoreIcon } from '../icons';
import { authorOf } from './songViews';
import './StemGroupCard.css';

interface StemGroupCardProps {
  group: MusicVaultItem;
  /** A detailed card always shows its stems, and a compact one only when expanded. */
  isDetailed: boolean;
  isExpanded: boolean;
  /**
   * Disables the menu, so that no second deletion of the group can be started from it while the
   * first one runs.
   */
  isDeleting: boolean;
  onToggle: () => void;
  onOpenMixer: () => void;
  onDelete: () => void;
}

export function StemGroupCard({ group, isDetailed, isExpanded, isDeleting, ...on }: StemGroupCardProps) {
  const { t } = useTranslation('memo');
  // The dialog is rendered outside the list of stems, so collapsing the card doesn't remove it.
  const [isConfirming, setConfirming] = useState(false);
  const title = stemGroupTitle(group);
  const stems = stemsOf(group);

  return (
    <article className="stem-group" aria-label={title}>
      <header className="stem-group-head">
        <span className="stem-group-sign" aria-hidden="true">
          ◈
        </span>
        <div className="stem-group-texts">
          <button type="button" className="stem-group-title" onClick={on.onOpenMixer}>
            {title}
          </button>
          {isDetailed ? (
            <span className="stem-group-caption">{group.title || title}</span>
          ) : (
            <button
              type="button"
              className="stem-group-caption"
              aria-expanded={isExpanded}
              onClick={on.onToggle}
            >
              {stems.length} 条分轨
              <ChevronDownIcon />
            </button>
          )}
        </div>
        <button type="button" className="icon-button" aria-label="进入分轨混音台" onClick={on.onOpenMixer}>
          →
        </button>
      </header>

      {(isDetailed || isExpanded) && (
        <div className="stem-group-stems">
          {stems.map((stem, index) => {
            // Serves as the React key and as the player's track id, so it must be the same at
            // every render. Without an `item_id`, the stem 'bass' of group 'g' becomes 'g-bass',
            // and a nameless second stem 'g-1'.
            const trackId = stem.item_id || `${group.id || 'stem-group'}-${stem.stem || index}`;
            return (
              <StemRow
                key={trackId}
                trackId={trackId}
                stem={stem}
                name={stem.stem || `音轨 ${index + 1}`}
                title={stemTrackTitle(stem, title)}
              />
            );
          })}
          <Menu
            placement="beside"
            label={t('vault.stem_delete.menu_aria')}
            disabled={isDeleting}
            items={[
              { id: 'delete', label: t('vault.delete'), danger: true, onSelect: () => setConfirming(true) },
            ]}
          >
            <MoreIcon />
          </Menu>
        </div>
      )}

      <ConfirmDialog
        open={isConfirming}
        danger
        title={t('vault.stem_delete.confirm_title')}
        message={t('vault.stem_delete.confirm_message', { title: group.title || title })}
        warning={t('vault.stem_delete.confirm_warning')}
        confirmLabel={t('vault.stem_delete.confirm_action')}
        cancelLabel={t('vault.cancel')}
        onCancel={() => setConfirming(false)}
        onConfirm={() => {
          // The dialog doesn't wait for the server. From here on, progress shows through
          // `isDeleting`, and a failure through the notice in MusicSection.
          setConfirming(false);
          on.onDelete();
        }}
      />
    </article>
  );
}

interface StemRowProps {
  trackId: string;
  stem: StemEntry;
  /**
   * The stem's name or, if it has none, its number counted from 1. `title` is the longer text that
   * the player gets as well.
   */
  name: string;
  title: string;
}

function StemRow({ trackId, stem, name, title }: StemRowProps) {
  const { track, playing, play, togglePause } = useMusicPlayerControls();
  const { profile } = useAuth();
  // A paused track is still the current one. The row then shows the play icon, and a click resumes
  // it instead of starting it again.
  const isCurrent = track?.id === trackId;
  const isPlaying = isCurrent && playing;

  // The button is disabled without an `audio_url`, so a click always has something to play.
  function playStemTrack() {
    if (isCurrent) return togglePause();
    // The player expects a whole song, so the fields that a stem doesn't supply get empty values,
    // and the user is named as the author. A failed start is only logged: the row has no state to
    // undo, because its icon follows the player.
    play({
      id: trackId,
      title,
      audioUrl: stem.audio_url,
      durationMs: 0,
      status: 'saved',
      moods: [],
      grooves: [],
      lyrics: '',
      ...authorOf(profile),
    }).catch((error) => console.warn('[CreativeVault] 播放分轨失败', error));
  }

  return (
    <button
      type="button"
      className="stem-group-stem"
      aria-pressed={isPlaying}
      disabled={!stem.audio_url}
      onClick={playStemTrack}
    >
      {isPlaying ? <PauseIcon /> : <PlayIcon />}
      <strong>{name}</strong>
      <span>{title}</span>
    </button>
  );
}
