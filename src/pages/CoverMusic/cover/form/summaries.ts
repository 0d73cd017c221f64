/*
 * Makes short display texts from the description, the style selection and the song structure.
 */
import { optionLabel } from '@/features/generation/stylePicker/labels';
import { cutText } from '@/lib/cutText';
import { asList, asRecord, asText, finiteNumber, parseJson } from '@/lib/values';
import { ANY_STYLE_VALUE, withoutAnySelection } from '@/services/music/musicStyles/vocabulary';

const SUMMARY_LENGTH = 30;

export const descriptionSummary = (description: string): string =>
  cutText(description.trim(), SUMMARY_LENGTH, '…') || '—';

/**
 * An empty selection and one with only the "any" value both show the label for any style.
 */
export const selectionSummary = (selection: readonly string[], language: string): string =>
  withoutAnySelection(selection)
    .map((value) => optionLabel(value, language))
    .join(' · ') || optionLabel(ANY_STYLE_VALUE, language);

/** "verse 12s" for each section; none when the text is no JSON list. */
export const structureTags = (structure: string): string[] =>
  asList(parseJson(structure))
    .map(asRecord)
    .map(({ type, start_time }) => {
      // A start of 12.7 becomes "12s". Zero is a valid start, hence the comparison with null.
      const start = finiteNumber(start_time);
      return start === null ? asText(type) : `${asText(type)} ${Math.floor(start)}s`;
    })
    .filter(Boolean);
