export interface Download {
  url: string;
  fileName: string;
}

/** For another origin browsers ignore `download`, and would open the file in place of the app. */
const needsTab = (url: string): boolean => new URL(url, location.href).origin !== location.origin;

/** Has the browser download the URL under this name. */
export function startDownload({ url, fileName }: Download): void {
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  link.rel = 'noopener';
  if (needsTab(url)) link.target = '_blank';
  document.body.append(link);
  link.click();
  link.remove();
}

/**
 * The same for a file whose URL is still requested. Safari opens tabs only within a tap, so this one is opened at once.
 */
export async function startPromisedDownload(file: Promise<Download>): Promise<void> {
  const tab = window.open('', '_blank');
  try {
    const download = await file;
    if (tab && needsTab(download.url)) {
      // The user may have tired of the empty tab.
      if (tab.closed) throw new Error('tab_closed');
      tab.opener = null;
      return tab.location.replace(download.url);
    }
    tab?.close();
    startDownload(download);
  } catch (error) {
    tab?.close();
    throw error;
  }
}

/** Safari reads the file only when the user has agreed to the download. */
const REVOKE_AFTER_MS = 60_000;

export function downloadBlob(blob: Blob, fileName: string): void {
  const url = URL.createObjectURL(blob);
  startDownload({ url, fileName });
  setTimeout(() => URL.revokeObjectURL(url), REVOKE_AFTER_MS);
}
