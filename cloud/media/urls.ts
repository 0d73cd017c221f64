import { LOCAL_ORIGIN } from '../origin';

// Addresses of media that the services make themselves, for seeds and for results of AI work. A seed is any
// word of small letters, digits and hyphens; the same seed gives the same medium.

export const coverUrl = (seed: string) => `${LOCAL_ORIGIN}/media/covers/${seed}.png`;

export const avatarUrl = (seed: string) => `${LOCAL_ORIGIN}/media/avatars/${seed}.png`;

export const tuneUrl = (seed: string, seconds: number) =>
  `${LOCAL_ORIGIN}/media/tunes/${seed}/${Math.round(seconds)}.wav`;

export const clipUrl = `${LOCAL_ORIGIN}/media/clip.webm`;
