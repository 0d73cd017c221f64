import { useTranslation } from 'react-i18next';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { useKeptState } from '@/state/keptState';
import { BeatIcon } from '../controls/BeatIcon';
import { TextDialog } from '../controls/TextDialog';
import { notify } from '../game/feedback';
import { saveOwnLyrics } from '../game/sources';
import { useGame } from '../game/useGame';
import { decodeLyricsFile, stripLyricTimings } from '../model/lyricsFile';

export function LyricsEditor({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { ownLyrics } = game.get();
  const [draft, setDraft, forgetDraft] = useKeptState('beat-lyrics', ownLyrics);

  const chooser = useFileChooser({
    // iPhones know no type for .lrc files, and would refuse them under any.
    async onChoose([file]) {
      try {
        const lyrics = stripLyricTimings(decodeLyricsFile(new Uint8Array(await file.arrayBuffer())));
        setDraft(lyrics);
        if (!lyrics) notify(game, 'toast_lyrics_import_empty');
      } catch (error) {
        console.warn('[BeatCatcher] Failed to decode lyrics file:', error);
        notify(game, 'toast_lyrics_import_failed');
      }
    },
  });

  function close(): void {
    forgetDraft();
    onClose();
  }

  function save(): void {
    const lyrics = stripLyricTimings(draft);
    if (!lyrics) return;
    saveOwnLyrics(game, lyrics);
    close();
  }

  return (
    <TextDialog
      title={t('lyrics_editor_title')}
      hint={t('lyrics_editor_formats')}
      value={draft}
      savedValue={ownLyrics}
      field={{ rows: 9, placeholder: t('lyrics_editor_placeholder') }}
      onChange={setDraft}
      onSave={save}
      onClose={close}
    >
      <button type="button" className="button button--small" onClick={chooser.open}>
        <BeatIcon name="upload" />
        {t('import_file')}
      </button>
      <input {...chooser.inputProps} />
    </TextDialog>
  );
}
