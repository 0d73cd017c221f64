/** The song or playlist that a cover is made for. Only songs have more than a name. */
export interface CoverSubject {
  name: string;
  lyrics?: string;
  genre?: string;
  moods?: string[];
}
