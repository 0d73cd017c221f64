import { uiLanguage } from './languages';
import { startLanguage } from './startLanguage';

/*
 * The build inlines this into the document, so that the texts load in parallel with the main script, not
 * after it.
 */

/** By language: the files that the first render waits for. */
declare const START_TEXT_FILES: Record<string, string[]>;

for (const file of START_TEXT_FILES[uiLanguage(startLanguage())]!) {
  const link = document.createElement('link');
  link.rel = 'modulepreload';
  link.href = file;
  document.head.append(link);
}
