/**
 * Builds the catalogue of creative directions, deriving the cover path and text keys of a type
 * from its id. Stored ids should pass through resolveMvTypeId before a lookup, because renamed
 * types are found under their new id.
 */
export type MvTypeTone = 'story' | 'concert' | 'shore' | 'dance' | 'signal' | 'dream';

type SnakeCase<Id extends string> = Id extends `${infer Head}-${infer Tail}`
  ? `${Head}_${SnakeCase<Tail>}`
  : Id;

function mvType<const Id extends string>(id: Id, tone: MvTypeTone, coverName: string = id) {
  // The cast is needed because replaceAll returns a plain string; SnakeCase repeats the
  // replacement in the type system, so the keys stay literal types. 'beat-sync' gives
  // mv_type_beat_sync_title.
  const prefix = `mv_type_${id.replaceAll('-', '_') as SnakeCase<Id>}` as const;
  return {
    id,
    tone,
    coverPath: `assets/mv-types/${coverName}.webp`,
    titleKey: `${prefix}_title`,
    englishKey: `${prefix}_english`,
    descKey: `${prefix}_desc`,
    detailKey: `${prefix}_detail`,
    tagKeys: [`${prefix}_tag_1`, `${prefix}_tag_2`, `${prefix}_tag_3`],
  } as const;
}

/** The creative directions on offer. */
export const MV_TYPES = [
  mvType('narrative-story', 'story'),
  mvType('performance-stage', 'concert'),
  mvType('visual-atmosphere', 'shore'),
  mvType('beat-sync', 'dance'),
  mvType('experimental-art', 'signal'),
  mvType('animation-visual', 'dream', 'anime-animation'),
];

/** No longer offered and not replaced, but stored projects may still use them. */
export const LEGACY_MV_TYPES = [mvType('promo-edit', 'concert')];

export type MvTypeRecord = (typeof MV_TYPES | typeof LEGACY_MV_TYPES)[number];

const LEGACY_MV_TYPE_ALIASES = new Map([
  ['lyric-imagery', 'narrative-story'],
  ['anime-animation', 'animation-visual'],
]);

/**
 * Ids without an alias come back unchanged, including 'promo-edit' and unknown ones.
 */
export const resolveMvTypeId = (id: string): string => LEGACY_MV_TYPE_ALIASES.get(id) ?? id;
