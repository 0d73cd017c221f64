/** The sheet is refused long after a tap, and while another one is open. */
const NEEDS_TAP = ['NotAllowedError', 'InvalidStateError'];

const nameOf = (error: unknown): string => (error instanceof DOMException ? error.name : '');

/** False if the user has closed the sheet. */
const openSheet = (data: ShareData): Promise<boolean> =>
  navigator.share(data).then(
    () => true,
    (error) => {
      if (nameOf(error) === 'AbortError') return false;
      throw error;
    },
  );

/**
 * Opens the system's share sheet, and returns false if the user doesn't share. Browsers open it only within about five
 * seconds of a tap, so whatever took longer is offered in a dialog, which stays until it is shared or declined.
 */
export async function shareBySystem(data: ShareData): Promise<boolean> {
  try {
    return await openSheet(data);
  } catch (error) {
    if (!NEEDS_TAP.includes(nameOf(error))) throw error;
  }
  const { askForTap } = await import('./askForTap');
  while (await askForTap(data.files ? 'file' : 'link')) {
    if (await openSheet(data)) return true;
  }
  return false;
}
