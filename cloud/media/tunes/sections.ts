import { MARGIN, SECTION_LINES, type SungSection, songForm } from '../../records/songForm';

export interface Section {
  kind: SungSection | 'intro';
  firstBar: number;
  bars: number;
}

const PHRASE_BARS = 2;
/** A shorter piece is only a refrain. */
const MIN_BARS = 8;

/**
 * The song's sections in whole phrases, aligned with those of its lyrics, where each line gets the same time.
 */
export function sectionsOf(seconds: number, barSeconds: number): Section[] {
  const lastBar = Math.ceil(seconds / barSeconds);
  if (lastBar < MIN_BARS) return [{ kind: 'chorus', firstBar: 0, bars: lastBar }];
  const kinds = songForm(seconds);
  const lineCount = kinds.reduce((sum, kind) => sum + SECTION_LINES[kind], 0);
  const phraseAt = (share: number) =>
    PHRASE_BARS * Math.round((seconds * (MARGIN + share * (1 - 2 * MARGIN))) / barSeconds / PHRASE_BARS);

  let lines = 0;
  const starts = kinds.map((kind) => {
    const firstBar = phraseAt(lines / lineCount);
    lines += SECTION_LINES[kind];
    return { kind, firstBar };
  });
  const parts = [
    { kind: 'intro' as const, firstBar: 0 },
    ...starts,
    { kind: 'outro' as const, firstBar: phraseAt(1) },
  ];
  return parts
    .map((part, index) => ({ ...part, bars: (parts[index + 1]?.firstBar ?? lastBar) - part.firstBar }))
    .filter(({ bars }) => bars > 0);
}
