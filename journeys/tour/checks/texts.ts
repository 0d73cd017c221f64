import type { Frame } from 'playwright-core';
import { flattenTextEntries } from '@/texts/dictionary';
import { namespaces } from '@/texts/namespaces';

const RAW_VALUE = /\b(undefined|null|NaN|Invalid Date)\b|\[object \w+\]|\{\{.*\}\}/;
/** Also finds keys that are missing in the dictionaries, and error codes of the server. */
const SNAKE_CASE = /\b[a-z][a-z\d]*(_[a-z\d]+)+\b/;

/** The label of the creation pages' "BACK" button in every language, which is also a key. */
const LOOK_ALIKES = ['back'];

const entries = Object.values(namespaces).flatMap((group) => Object.entries(flattenTextEntries(group)));
const translations = new Set([...LOOK_ALIKES, ...entries.flatMap(([, entry]) => Object.values(entry))]);
const keys = new Set(
  entries.map(([key]) => key).filter((key) => /^[a-z]/.test(key) && !translations.has(key)),
);

/** Runs in the page. */
function shownTexts(): string[] {
  const spoken = ['aria-label', 'aria-valuetext', 'placeholder', 'title', 'alt'];
  return [...document.body.querySelectorAll('*')]
    .filter((element) => (element.closest('select') ?? element).checkVisibility())
    .flatMap((element) => [
      ...[...element.childNodes].filter((node) => node instanceof Text).map((node) => node.data),
      ...spoken.map((name) => element.getAttribute(name) ?? ''),
      element.matches('input, textarea') ? (element as HTMLInputElement).value : '',
    ])
    .map((text) => text.trim());
}

/** Text keys and raw values instead of texts, on the screen or for a screen reader. */
export async function findRawTexts(frame: Frame): Promise<string[]> {
  return (await frame.evaluate(shownTexts))
    .filter((text) => keys.has(text) || SNAKE_CASE.test(text) || RAW_VALUE.test(text))
    .map((text) => `raw text: ${text}`);
}
