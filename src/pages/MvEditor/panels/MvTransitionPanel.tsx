import { useTranslation } from 'react-i18next';
import { formatTimecode } from '@/services/mv/model/formatters';
import { clipEndTime } from '@/services/mv/model/timeline/timeline';
import { type MvTransitionType, TRANSITION_TYPES } from '@/services/mv/model/timeline/transitions';
import { removeTransition } from '../model/clipEdits';
import { transitionAt } from '../model/cuts';
import { selectedCutOf } from '../model/editorState';
import { useEditor, useEditorFields, useEditorState } from '../store/useEditor';
import { ChoiceButtons, EmptyPanel, Picker } from './controls';
import './MvTransitionPanel.css';

const DURATIONS_SECONDS = [0.3, 0.6, 1, 1.5];
const DEFAULT_TRANSITION = { type: 'fade', duration: 0.6 } as const;

export const transitionNameKey = (type: MvTransitionType) =>
  `transition_${type === 'wipe-left' ? 'wipe_left' : type}` as const;

export function MvTransitionPanel() {
  const { t } = useTranslation('aiMvVideo');
  const { selectCut, applyTransition, apply } = useEditor();
  const { cuts, transitions } = useEditorFields('cuts', 'transitions');
  const cut = useEditorState(selectedCutOf);
  if (!cut) return <EmptyPanel>{t('no_transition_boundary')}</EmptyPanel>;

  const transition = transitionAt(transitions, cut);
  const { type, duration } = transition ?? DEFAULT_TRANSITION;
  return (
    <>
      <Picker
        label={t('transition_position')}
        options={cuts}
        value={cut}
        nameOf={({ label, from }) => `${label} · ${formatTimecode(clipEndTime(from), true)}`}
        onChange={selectCut}
      />
      <ChoiceButtons
        label={t('editor_tool_transition')}
        isLabelHidden
        options={TRANSITION_TYPES}
        value={type}
        render={(option) => (
          <>
            <span className="mv-editor-swatch" data-type={option} />
            {t(transitionNameKey(option))}
          </>
        )}
        onChange={(option) => applyTransition(option, duration)}
      />
      <ChoiceButtons
        label={t('transition_duration')}
        options={DURATIONS_SECONDS}
        value={duration}
        render={(seconds) => `${seconds}s`}
        onChange={(seconds) => applyTransition(type, seconds)}
      />
      {transition && (
        <button type="button" className="button button--small" onClick={() => apply(removeTransition)}>
          {t('remove_transition')}
        </button>
      )}
    </>
  );
}
