import type { ComponentProps, KeyboardEvent } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { artFrame } from '@/services/mv/model/timeline/subtitleArt';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { renderArt } from './artEffects';
import { artSubtitleBoxStyle, plainSubtitleStyle } from './cueStyle';
import './SubtitleCue.css';

export const RESIZE_HANDLE_CLASS = 'mv-editor-subtitle-resize-handle';

interface CueBoxProps extends Omit<ComponentProps<'div'>, 'onSelect'> {
  cue: MvSubtitle;
  selected: boolean;
  onSelect: () => void;
}

type CueProps = CueBoxProps & { playhead: number };

/** A Chinese font draws ’ and “ as wide as a character, a Latin one as narrow as in an English text. */
const hasChinese = (text: string): boolean => /[\u3000-\uffef]/u.test(text);

function CueBox({ cue, selected, onSelect, children, ...box }: CueBoxProps) {
  function onKeyDown(event: KeyboardEvent): void {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    onSelect();
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a button would centre, clip and restyle the layers.
    <div
      {...box}
      className={classNames('mv-editor-subtitle', selected && 'is-selected')}
      data-font={cue.font_family}
      data-script={hasChinese(cue.text) ? 'chinese' : 'latin'}
      role="button"
      tabIndex={0}
      aria-label={cue.text}
      onKeyDown={onKeyDown}
    >
      {children}
      {selected && <span className={RESIZE_HANDLE_CLASS} />}
    </div>
  );
}

export function PlainSubtitleCue({ playhead, ...props }: CueProps) {
  const { cue } = props;
  return (
    <CueBox
      {...props}
      data-style={cue.style}
      data-effect={cue.effect}
      style={plainSubtitleStyle(cue, playhead)}
    >
      {cue.text}
    </CueBox>
  );
}

export function ArtSubtitleCue({ playhead, ...props }: CueProps) {
  const { cue } = props;
  const frame = artFrame(cue, playhead);
  return (
    <CueBox {...props} data-art={cue.art_effect} style={artSubtitleBoxStyle(frame)}>
      <div aria-hidden="true">{renderArt(frame)}</div>
    </CueBox>
  );
}
