import { type CoverShape, UNTITLED_WORK, type WorkRecord, workCoverShape } from './workFacts';

/**
 * In hundredths of a column's width. Estimated, because after measuring, cards would move
 * once they are visible.
 */
const COVER_HEIGHT: Record<CoverShape, number> = { landscape: 75, portrait: 133, square: 100 };
const TITLE = { lineHeight: 18, charactersPerLine: 12, maxLines: 2 };
const DESCRIPTION = { lineHeight: 17, charactersPerLine: 16, maxLines: 3 };
const AUTHOR_HEIGHT = 28;

interface CardLayout {
  emptyDescription: string;
  showAuthor: boolean;
}

function textHeight(text: string, { lineHeight, charactersPerLine, maxLines }: typeof TITLE): number {
  if (!text.trim()) return 0;
  const lines = text
    .trim()
    .split('\n')
    .reduce((sum, line) => sum + Math.max(1, Math.ceil([...line.trim()].length / charactersPerLine)), 0);
  return lineHeight * Math.min(maxLines, lines);
}

const estimateHeight = (work: WorkRecord, { emptyDescription, showAuthor }: CardLayout): number =>
  COVER_HEIGHT[workCoverShape(work)] +
  textHeight(work.title || UNTITLED_WORK, TITLE) +
  textHeight(work.description || emptyDescription, DESCRIPTION) +
  (showAuthor ? AUTHOR_HEIGHT : 0);

/** Adds the works, in order, to the shorter column; if both are equal, to the left one. */
export function balanceColumns<Work extends WorkRecord>(works: readonly Work[], layout: CardLayout) {
  const left: Work[] = [];
  const right: Work[] = [];
  let leftLead = 0;
  for (const work of works) {
    const goesLeft = leftLead <= 0;
    (goesLeft ? left : right).push(work);
    leftLead += (goesLeft ? 1 : -1) * estimateHeight(work, layout);
  }
  return { left, right };
}
