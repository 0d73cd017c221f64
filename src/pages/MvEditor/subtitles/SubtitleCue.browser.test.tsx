import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { DEFAULT_SUBTITLE_APPEARANCE } from '@/services/mv/model/timeline/subtitles';
import { ArtSubtitleCue } from './SubtitleCue';

const TEXT = 'I remember the night in which everything between us disappeared';

test.each(['ink', 'cinematic', 'impact', 'glitch', 'collage'] as const)(
  'a long line with the art effect "%s" breaks only between words',
  (art_effect) => {
    const frame = document.body.appendChild(document.createElement('div'));
    frame.style.cssText = 'position: relative; width: 180px; height: 320px; container-type: size';
    const root = createRoot(frame);
    onTestFinished(() => {
      root.unmount();
      frame.remove();
    });
    const cue = { ...DEFAULT_SUBTITLE_APPEARANCE, id: 'cue', start: 0, end: 1, text: TEXT, art_effect };
    flushSync(() =>
      root.render(<ArtSubtitleCue cue={cue} playhead={0.7} selected={false} onSelect={() => {}} />),
    );

    // Some effects have several layers, of which the last one is the text itself.
    const glyphs = [...frame.querySelectorAll<HTMLElement>('.mv-art-glyph')].slice(-TEXT.length);
    const tops = [...new Set(glyphs.map((glyph) => glyph.offsetTop))];
    const lines = tops.map((top) =>
      glyphs
        .filter((glyph) => glyph.offsetTop === top)
        .map((glyph) => glyph.textContent)
        .join('')
        .trim(),
    );
    expect(lines.length).toBeGreaterThan(1);
    expect(lines.join(' ').replaceAll('\u00a0', ' ')).toBe(TEXT);
  },
);
