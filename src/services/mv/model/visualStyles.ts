/*
 * Holds the built-in visual styles and the checks that other code applies to styles and
 * selections. Two tables of rows are expanded into full records, and the set of known ids is
 * derived from these when the module loads. That set decides which ids a selection may contain and
 * how many styles a catalog must have, so changing a table changes both.
 */
import { isRecord } from '@/lib/values';
import { trimmedTextList } from './fields';

/**
 * `normalizeStyleIds` cuts longer selections off at the end.
 */
export const MAX_SELECTED_STYLES = 3;

export interface MvVisualStyle {
  /** The value that is stored and sent. It stays the same when the style is renamed. */
  id: string;
  /**
   * The version of this one style, independent of the catalog's `libraryVersion`.
   */
  version: string;
  category: 'film_director' | 'visual_style';
  nameZh: string;
  nameEn: string;
  /** Image URLs; only the server's catalog has them. */
  thumbnail: string;
  original: string;
}

/**
 * Read by position in `stylesOf`. All four parts are strings, so the compiler doesn't notice if
 * two of them are swapped.
 */
type StyleRow = [id: string, version: string, nameZh: string, nameEn: string];

/**
 * These rows get the category "film_director". Removing a row or changing its id makes
 * `normalizeStyleIds` drop that id from existing selections.
 */
const DIRECTOR_STYLES: StyleRow[] = [
  ['vsm_psychological_voyeurism', '1.0.1', '心理悬疑窥视', 'Psychological Voyeurism'],
  ['vsm_storm_epic_monochrome', '1.0.0', '风雨史诗黑白', 'Storm Epic Monochrome'],
  ['vsm_tatami_domestic_stillness', '1.1.0', '榻榻米日常静观', 'Tatami Domestic Stillness'],
  ['vsm_humanist_environmental_realism', '2.0.0', '人文纪录诗意', 'Humanist Documentary Poetry'],
  ['vsm_existential_facial_chiaroscuro', '1.1.0', '存在主义面孔明暗', 'Existential Facial Chiaroscuro'],
  ['vsm_carnivalesque_baroque_dream', '1.1.0', '褪色狂欢巴洛克', 'Faded Carnivalesque Baroque'],
  ['vsm_operatic_frontier_confrontation', '1.0.1', '歌剧化荒原对峙', 'Operatic Frontier Confrontation'],
  ['vsm_clinical_geometric_order', '1.1.0', '临床几何秩序', 'Clinical Geometric Order'],
  ['vsm_elemental_meditative_decay', '1.0.0', '元素冥想废墟', 'Elemental Meditative Decay'],
  ['vsm_uncanny_suburban_dream_noir', '1.0.0', '日常异化梦境黑色', 'Uncanny Suburban Dream Noir'],
  ['vsm_ritual_symbolic_color_field', '1.1.0', '仪式性红色场秩序', 'Ritual Red Color-Field Order'],
  ['vsm_neon_temporal_dislocation', '1.1.0', '霓虹时间错位', 'Neon Temporal Dislocation'],
  ['vsm_primary_color_melodrama', '1.0.0', '原色情节剧', 'Primary-Color Melodrama'],
  ['vsm_minimal_landscape_ambiguity', '1.0.1', '极简地景留白', 'Minimal Landscape Ambiguity'],
  ['vsm_lyrical_natural_backlight', '1.0.0', '逆光自然抒情', 'Lyrical Natural Backlight'],
  ['vsm_handpainted_ecological_adventure', '1.0.0', '手绘生态奇遇', 'Hand-Painted Ecological Adventure'],
  ['vsm_pastel_luxury_alienation', '1.0.0', '粉彩奢华疏离', 'Pastel Luxury Alienation'],
  ['vsm_jewel_geometric_menace', '1.0.0', '珠宝色几何威胁', 'Jewel-Tone Geometric Menace'],
  ['vsm_architectural_social_hierarchy', '1.0.1', '建筑阶级分层', 'Architectural Social Hierarchy'],
  ['vsm_tactile_gothic_fable', '1.0.0', '触觉哥特童话', 'Tactile Gothic Fable'],
  ['vsm_storybook_symmetrical_tableau', '1.1.0', '图画书对称舞台', 'Storybook Symmetrical Tableau'],
  ['vsm_monumental_atmospheric_minimalism', '2.0.0', '巨构现实张力', 'Monumental Atmospheric Realism'],
];

/**
 * These rows get the category "visual_style". Ids must be unique across both tables: a repeated
 * one would collapse in `VISUAL_STYLE_IDS` and make the number of ids smaller than the number of
 * built-in styles.
 */
const ART_STYLES: StyleRow[] = [
  ['vsm_art_nouveau_botanical_flow', '1.0.0', '新艺术植物流线', 'Art Nouveau Botanical Flow'],
  ['vsm_bauhaus_geometric_function', '1.0.0', '包豪斯几何功能', 'Bauhaus Geometric Function'],
  ['vsm_impressionist_plein_air_light', '1.0.0', '印象派瞬时日光', 'Impressionist Plein-Air Light'],
  ['vsm_surrealist_oneiric_juxtaposition', '1.0.0', '超现实梦境并置', 'Surrealist Oneiric Juxtaposition'],
  ['vsm_pop_art_halftone_repetition', '1.0.0', '波普网点重复', 'Pop-Art Halftone Repetition'],
  ['vsm_tactile_editorial_collage', '1.0.0', '触觉编辑拼贴', 'Tactile Editorial Collage'],
  ['vsm_bamboo_ink_wuxia', '1.0.0', '竹林写意武侠', 'Bamboo Ink Wuxia'],
  ['vsm_green_landscape_scroll', '1.0.0', '青绿山水长卷', 'Green Landscape Scroll'],
  ['vsm_dunhuang_flying_gilded', '1.0.0', '敦煌飞天金彩', 'Dunhuang Gilded Flight'],
  ['vsm_oriental_shadow_puppetry', '1.0.0', '东方皮影神怪', 'Oriental Shadow Puppetry'],
  ['vsm_oriental_neon_future_city', '1.0.0', '东方霓虹未来城', 'Oriental Neon Future City'],
  ['vsm_solarpunk_ecological_future', '1.0.0', '太阳朋克生态未来', 'Solarpunk Ecological Future'],
  ['vsm_lunar_dust_brutalist_frontier', '1.0.0', '月尘粗野星际', 'Lunar Dust Brutalist Frontier'],
  ['vsm_bioluminescent_alien_sanctum', '1.0.0', '生物荧光异星秘境', 'Bioluminescent Alien Sanctum'],
  ['vsm_kaleidoscopic_prismatic_dance', '1.0.0', '万花筒棱镜歌舞', 'Kaleidoscopic Prismatic Dance'],
  ['vsm_liquid_metal_surrealism', '1.0.0', '液态金属超现实', 'Liquid Metal Surrealism'],
  ['vsm_moonlit_dark_fable', '1.0.0', '月光暗黑童话', 'Moonlit Dark Fable'],
  ['vsm_miniature_stop_motion_wonder', '1.0.0', '微缩定格奇境', 'Miniature Stop-Motion Wonder'],
];

/**
 * The image URLs are empty strings rather than missing, so built-in styles also satisfy
 * `isVisualStyleRecord`.
 */
const stylesOf = (category: MvVisualStyle['category'], rows: StyleRow[]): MvVisualStyle[] =>
  rows.map(([id, version, nameZh, nameEn]) => ({
    id,
    version,
    category,
    nameZh,
    nameEn,
    thumbnail: '',
    original: '',
  }));

/**
 * The film director styles come first, and within each category the order of its table is kept.
 */
export const BUILTIN_VISUAL_STYLES: readonly MvVisualStyle[] = [
  ...stylesOf('film_director', DIRECTOR_STYLES),
  ...stylesOf('visual_style', ART_STYLES),
];

/**
 * Has to come after `BUILTIN_VISUAL_STYLES`, because it is computed from it at once.
 */
export const VISUAL_STYLE_IDS: ReadonlySet<string> = new Set(BUILTIN_VISUAL_STYLES.map(({ id }) => id));

/**
 * Must name every field of `MvVisualStyle`. The compiler doesn't compare the two, so a field
 * missing here would go unchecked while the type guard still promises it.
 */
const STYLE_FIELDS = ['id', 'version', 'category', 'nameZh', 'nameEn', 'thumbnail', 'original'];

/**
 * Tests the type of each field and nothing about its content: empty strings pass, and whether an
 * id is known is left to the caller.
 */
export const isVisualStyleRecord = (value: unknown): value is MvVisualStyle =>
  isRecord(value) && STYLE_FIELDS.every((field) => typeof value[field] === 'string');

/**
 * Repeated and unknown ids are removed before the cut, so they don't use up any of the three
 * places. With known ids a, b, c, d and an unknown x, the list a, a, x, b, c, d becomes a, b, c.
 * The order of first appearance is kept.
 */
export const normalizeStyleIds = (value: unknown): string[] =>
  [...new Set(trimmedTextList(value))].filter((id) => VISUAL_STYLE_IDS.has(id)).slice(0, MAX_SELECTED_STYLES);
