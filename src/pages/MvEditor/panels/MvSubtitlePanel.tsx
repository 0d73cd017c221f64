import { Fragment, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { formatTimecode } from '@/services/mv/model/formatters';
import {
  MAX_SUBTITLE_LENGTH,
  type MvSubtitle,
  SHORTEST_CUE_SECONDS,
} from '@/services/mv/model/timeline/subtitles';
import type { EditorTextKey } from '../editorApi';
import {
  type CuePatch,
  deleteEmptiedCue,
  restoreLyricSubtitles,
  syncCueStyle,
  updateSelectedCue,
} from '../model/cueEdits';
import { lyricCuesOf } from '../model/editorProject';
import { selectedCueOf } from '../model/editorState';
import { useEditor, useEditorState } from '../store/useEditor';
import { CueAppearanceFields } from './CueAppearanceFields';
import { EmptyPanel, FieldPair, Picker, SecondsField } from './controls';
import './MvSubtitlePanel.css';

function CueFields({ cue, cues }: { cue: MvSubtitle; cues: MvSubtitle[] }) {
  const { t } = useTranslation('aiMvVideo');
  const { apply, selectCue } = useEditor();
  const onUpdate = (patch: CuePatch) => apply(updateSelectedCue, patch);
  const [unedited, setUnedited] = useState(cue);
  if (unedited.id !== cue.id) setUnedited(cue);
  return (
    <>
      <Picker
        label={t('subtitle_line')}
        options={cues}
        value={cue}
        nameOf={({ start, text }, index) => `${index + 1}. ${formatTimecode(start, true)} · ${text}`}
        onChange={selectCue}
      />
      <label className="mv-editor-field">
        <span>{t('subtitle_text')}</span>
        <input
          className="field"
          maxLength={MAX_SUBTITLE_LENGTH}
          value={cue.text}
          onChange={({ target }) => onUpdate({ text: target.value })}
          onFocus={() => setUnedited(cue)}
          onBlur={() => cue.text.trim() || apply(deleteEmptiedCue, unedited.text)}
        />
      </label>
      <FieldPair key={cue.id}>
        <SecondsField
          label={t('start_time')}
          value={cue.start}
          min={0}
          onChange={(start) => onUpdate({ start })}
        />
        <SecondsField
          label={t('end_time')}
          value={cue.end}
          min={SHORTEST_CUE_SECONDS}
          onChange={(end) => onUpdate({ end })}
        />
      </FieldPair>
      <CueAppearanceFields cue={cue} onUpdate={onUpdate} />
    </>
  );
}

export function MvSubtitlePanel() {
  const { t } = useTranslation('aiMvVideo');
  const { project, apply, set, addCue, deleteSelectedCue } = useEditor();
  const cues = useEditorState((state) => state.cues);
  const cue = useEditorState(selectedCueOf);

  function restore(): void {
    if (lyricCuesOf(project).length === 0) set({ error: t('lyrics_without_times') });
    else if (window.confirm(t('restore_original_lyrics_confirm'))) apply(restoreLyricSubtitles);
  }

  const action = (labelKey: EditorTextKey, onClick: () => void, disabled = false) => (
    <button
      type="button"
      className="button button--small"
      title={t(labelKey)}
      disabled={disabled}
      // Keeps the focus: leaving an emptied field would remove its line before the button acts on it.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
    >
      {t(labelKey)}
    </button>
  );

  return (
    <>
      <div className="mv-editor-cue-actions">
        {action('add_subtitle', addCue)}
        {action('restore_original_lyrics', restore)}
        <Fragment key={cue?.id}>{action('delete_subtitle', deleteSelectedCue, !cue)}</Fragment>
        {action('subtitle_sync_all', () => cue && apply(syncCueStyle, cue), cues.length < 2)}
      </div>
      {cue ? <CueFields cue={cue} cues={cues} /> : <EmptyPanel>{t('no_subtitles')}</EmptyPanel>}
    </>
  );
}
