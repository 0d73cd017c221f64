const DAY_MS = 86_400_000;

/** Whole days since its creation; 0 also where the phone's clock is behind the server's. */
export const circleAgeInDays = (createdAt: string): number =>
  Math.max(0, Math.floor((Date.now() - Date.parse(createdAt)) / DAY_MS));
