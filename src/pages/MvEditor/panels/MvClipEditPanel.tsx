/*
 * Lets the user split the selected clip or shift it in small steps. The clip, step and split state
 * are read from the editor store, and the buttons act through the editor's functions. Whether a
 * split is possible is judged by the precise playhead in the ref, since the displayed one lags
 * during playback.
 */
import { useTranslation } from 'react-i18next';
import { formatTimecode } from '@/services/mv/model/formatters';
import { nudgeSelectedClip } from '../model/clipEdits';
import { canSplitAt } from '../model/clips';
import { selectedClipOf } from '../model/editorState';
import { useEditor, useEditorState } from '../store/useEditor';
import { ChoiceButtons, EmptyPanel } from './controls';
import './MvClipEditPanel.css';

const NUDGE_STEPS_SECONDS = [0.1, 0.5, 1];

export function MvClipEditPanel() {
  const { t } = useTranslation('aiMvVideo');
  const { playback, splitSelectedClip, apply, set } = useEditor();
  // Falls back to the clip at the displayed playhead if the selected id matches none.
  const selectedClip = useEditorState(selectedClipOf);
  const nudgeStep = useEditorState((state) => state.nudgeStep);
  // Evaluated at each change of the store, which includes the displayed playhead.
  const canSplit = useEditorState(
    () => !!selectedClip && canSplitAt(selectedClip, playback.playheadRef.current),
  );
  // Has to stay below the hooks, which must run in the same order on each render.
  if (!selectedClip) return <EmptyPanel>{t('no_clip_at_playhead')}</EmptyPanel>;

  // `seconds` carries the direction, negative for left, while the label names the plain step
  // because its key already tells the direction.
  const nudgeButton = (labelKey: 'nudge_left' | 'nudge_right', sign: string, seconds: number) => (
    <button
      type="button"
      className="button"
      aria-label={t(labelKey, { seconds: nudgeStep })}
      onClick={() => apply(nudgeSelectedClip, seconds)}
    >
      {sign}
    </button>
  );

  return (
    <>
      <button
        type="button"
        className="button mv-editor-split"
        disabled={!canSplit}
        onClick={splitSelectedClip}
      >
        {t('split_clip')}
        <small>{t('split_at_playhead')}</small>
      </button>
      <div className="mv-editor-nudge">
        {nudgeButton('nudge_left', '‹', -nudgeStep)}
        <ChoiceButtons
          label={`${t('clip_position')} ${formatTimecode(selectedClip.start, true)}`}
          options={NUDGE_STEPS_SECONDS}
          value={nudgeStep}
          render={(step) => `${step}s`}
          onChange={(step) => set({ nudgeStep: step })}
        />
        {nudgeButton('nudge_right', '›', nudgeStep)}
      </div>
    </>
  );
}
