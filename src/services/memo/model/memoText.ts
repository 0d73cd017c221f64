import type { DiaryEntry } from './diaryEntry';
import { joinTexts } from './joinTexts';

type TextState = Pick<DiaryEntry, 'text' | 'textUnsent' | 'serverTexts' | 'editBase' | 'isTextJoined'>;

/** Saves an edit. Another device's text may have arrived since its first letter. */
export function editedText(entry: TextState, text: string, isCompared: boolean): TextState {
  const current = entry.text ?? '';
  const base = entry.editBase === undefined ? current : entry.editBase;
  const joined = joinTexts(base, text, current);
  const serverTexts = isCompared ? [current] : undefined;
  return {
    text: joined,
    textUnsent: true,
    serverTexts: entry.textUnsent ? entry.serverTexts : serverTexts,
    editBase: undefined,
    isTextJoined: entry.isTextJoined || joined !== text || undefined,
  };
}

/** The newest text of this device that `serverText` was certainly typed over: all of its changes are in there. */
function sharedBase([first, ...sent]: readonly string[], serverText: string): string | null {
  if (first === undefined) return null;
  return sent.findLast((text) => joinTexts(first, text, serverText) === serverText) ?? first;
}

/** Joins an unsent edit with the server's text. `isUnedited` says that nobody has changed that since its upload. */
export function withServerText(entry: TextState, serverText: string, isUnedited = false): TextState {
  const { text = '', textUnsent } = entry;
  if (!textUnsent) return {};
  const known = entry.serverTexts ?? (isUnedited ? [serverText] : []);
  const joined = joinTexts(sharedBase(known, serverText), text, serverText);
  const isSent = joined === serverText;
  return {
    text: joined,
    textUnsent: !isSent,
    serverTexts: isSent ? undefined : [serverText],
    isTextJoined: entry.isTextJoined || (!isSent && joined !== text) || undefined,
  };
}
