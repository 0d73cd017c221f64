/**
 * Resolves once React has rendered and the observers have fired, however slow the machine is. Use it to check
 * that something did not happen, and `vi.waitFor` for what should happen.
 */
export async function rendered(): Promise<void> {
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
}
