/*
 * Renders the import dialog of the mixer, with one section for stored stem groups and one for the
 * vault songs that can be separated. Both lists live in the mixer store and are filled by
 * loadGroups, which openPicker starts. Choosing a group fetches and loads its stems, while
 * choosing a song makes it the pending source for a separation. Both choices set showGroupPicker
 * to false in the store, which removes the dialog.
 */
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { EmptySongsText } from '@/components/audio/EmptySongsText';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { Dialog } from '@/components/overlays/Dialog';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { groupDisplayTitle, separableSongs } from '../model/sources';
import type { StemMixer } from '../store/stemMixer';
import './GroupPicker.css';

interface PickerSectionProps {
  heading: string;
  glyph: string;
  entries: { id: string; title: string; note: string; choose(): void }[];
}

function PickerSection({ heading, glyph, entries }: PickerSectionProps) {
  // A list without entries hides its heading too, so the dialog shows no empty section.
  if (entries.length === 0) return null;
  return (
    <section>
      <h3>{heading}</h3>
      {entries.map(({ id, title, note, choose }) => (
        <button key={id} type="button" onClick={choose}>
          <span aria-hidden="true">{glyph}</span>
          <strong dir="auto">{title}</strong> <small>{note}</small>
        </button>
      ))}
    </section>
  );
}

export function GroupPicker({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const groups = useStore(mixer.store, (state) => state.groups);
  const vaultSongs = useStore(mixer.store, (state) => state.vaultSongs);
  // Only the filtered songs are listed and counted, but EmptySongsText gets the unfiltered
  // vaultSongs.
  const songs = separableSongs(vaultSongs);
  const loadingLists = useStore(mixer.store, (state) => state.loadingLists);
  const listsFailed = useStore(mixer.store, (state) => state.listsFailed);
  // openPicker also serves as the retry: it reloads both lists, and setting showGroupPicker again
  // changes nothing while the dialog is open.
  useRetryOnWake(listsFailed, mixer.sources.openPicker);

  return (
    <Dialog
      title={t('source_import')}
      closeLabel={t('close')}
      onClose={() => mixer.set({ showGroupPicker: false })}
    >
      <div className="dialog-body mixer-picker">
        {listsFailed && <LoadFailed small onRetry={mixer.sources.openPicker} />}
        {groups.length + songs.length === 0 && !listsFailed && (
          <p role="status">
            {loadingLists ? t('loading') : <EmptySongsText text={t('import_empty')} songs={vaultSongs} />}
          </p>
        )}
        <PickerSection
          heading={t('picker_groups')}
          glyph="◈"
          entries={groups.map((group) => ({
            id: group.group_id,
            title: groupDisplayTitle(group),
            note: `${group.stems.length} ${t('group_stems_count')}`,
            // No onClose call is needed, because openGroup closes the dialog before it starts
            // fetching.
            choose: () => mixer.sources.openGroup(group.group_id),
          }))}
        />
        <PickerSection
          heading={t('picker_songs')}
          glyph="♪"
          entries={songs.map((song) => ({
            id: song.id,
            title: song.title,
            note: t(mixer.separation.isSeparated(song) ? 'picker_separated' : 'picker_need_sep'),
            choose: () => mixer.separation.chooseSong(song),
          }))}
        />
      </div>
    </Dialog>
  );
}
