/**
 * Resolves once React has rendered and the observers have reported, however slow the machine is: for showing
 * that something did not happen. What should happen is waited for with `vi.waitFor`.
 */
export async function rendered(): Promise<void> {
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
}
