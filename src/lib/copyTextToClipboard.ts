import { copyText } from './copyText';

/** For screens that only tell whether it worked. */
export const copyTextToClipboard = (text: string): Promise<boolean> =>
  copyText(text).then(
    () => true,
    () => false,
  );
