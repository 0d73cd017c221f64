/** Turns a text's "<br />" into a line break. It stays plain text, since it may hold another user's name. */
export const withLineBreaks = (text: string): string => text.replaceAll('<br />', '\n');
