/**
 * Drops late answers: `begin` starts a round and ends every earlier one; the function it gives tells
 * whether its round is still the newest.
 */
export function latestOnly() {
  let round = 0;
  return {
    begin(): () => boolean {
      round += 1;
      const mine = round;
      return () => mine === round;
    },
    end(): void {
      round += 1;
    },
  };
}
