/** Has the browser download the URL under this name. */
export function clickDownloadLink(url: string, fileName: string): void {
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  link.rel = 'noopener';
  // For another origin browsers ignore `download`, and would open the file in place of the app.
  if (new URL(url, location.href).origin !== location.origin) link.target = '_blank';
  document.body.append(link);
  link.click();
  link.remove();
}

/** Safari reads the file only when the user has agreed to the download. */
const REVOKE_AFTER_MS = 60_000;

export function downloadBlobInBrowser(blob: Blob, fileName: string): void {
  const url = URL.createObjectURL(blob);
  clickDownloadLink(url, fileName);
  setTimeout(() => URL.revokeObjectURL(url), REVOKE_AFTER_MS);
}
