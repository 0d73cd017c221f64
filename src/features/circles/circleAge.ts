const DAY_MS = 86_400_000;

/**
 * The number of full days since the circle was created; never negative, even if the phone's clock is
 * behind the server's.
 */
export const circleAgeInDays = (createdAt: string): number =>
  Math.max(0, Math.floor((Date.now() - Date.parse(createdAt)) / DAY_MS));
