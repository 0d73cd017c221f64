import { isInstrumental, MIN_PROMPT_LENGTH, type MusicForm } from './form';
import { MUSIC_MODELS } from './models';

export const hasDirection = ({ prompt }: MusicForm): boolean => prompt.trim().length >= MIN_PROMPT_LENGTH;

/** The lyrics to submit; empty if there are none. */
export const lyricsUsed = (form: MusicForm): string => (isInstrumental(form) ? '' : form.lyrics.trim());

/** The text key of the first problem that prevents a submission. */
export function formProblem(form: MusicForm) {
  const isSimple = form.creationMode === 'simple';
  const lyrics = lyricsUsed(form);
  if ((isSimple || isInstrumental(form)) && !hasDirection(form)) return 'gen_err_inspiration_required';
  if (isSimple && !isInstrumental(form) && !lyrics) return 'gen_err_simple_ai_lyrics_required';
  if (lyrics.length > MUSIC_MODELS[form.musicModel].maxLyricsLength) return 'gen_err_lyrics_too_long';
  if (!hasDirection(form) && !lyrics) return 'gen_err_empty_both';
  return null;
}

/** Overlong lyrics don't disable the button, because only a press on it shows what is wrong. */
export function canGenerate(form: MusicForm): boolean {
  const problem = formProblem(form);
  return problem === null || problem === 'gen_err_lyrics_too_long';
}
