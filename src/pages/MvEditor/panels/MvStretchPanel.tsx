import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { formatTimecode } from '@/services/mv/model/formatters';
import {
  clipPlayedDuration,
  MAX_PLAYBACK_RATE,
  MIN_PLAYBACK_RATE,
} from '@/services/mv/model/timeline/timeline';
import { beginStretch, setSelectedClipRate } from '../model/clipEdits';
import { clipRate } from '../model/clips';
import { selectedClipOf } from '../model/editorState';
import { useEditor, useEditorState } from '../store/useEditor';
import { EmptyPanel, LabelledSlider } from './controls';

export function MvStretchPanel() {
  const { t } = useTranslation('aiMvVideo');
  const { apply } = useEditor();
  const selectedClip = useEditorState(selectedClipOf);
  const isDragged = useRef(false);
  if (!selectedClip) return <EmptyPanel>{t('no_clip_at_playhead')}</EmptyPanel>;

  const rate = clipRate(selectedClip);
  return (
    <>
      <LabelledSlider
        label={t('stretch_speed')}
        value={rate}
        valueText={`${rate.toFixed(2)}x`}
        min={MIN_PLAYBACK_RATE}
        max={MAX_PLAYBACK_RATE}
        step={0.05}
        onDragStart={() => {
          apply(beginStretch, selectedClip);
          isDragged.current = true;
        }}
        onDragEnd={() => {
          isDragged.current = false;
        }}
        onChange={(wanted) => wanted !== rate && apply(setSelectedClipRate, wanted, isDragged.current)}
      />
      <p className="mv-editor-field">
        <span>
          {t('stretch_duration')} <b>{formatTimecode(clipPlayedDuration(selectedClip), true)}</b>
        </span>
      </p>
    </>
  );
}
