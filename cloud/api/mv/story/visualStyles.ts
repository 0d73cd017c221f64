import {
  normalizeVisualStylePlan,
  type VisualStylePlan,
} from '../../../../src/services/mv/model/plans/visualStylePlan';
import { BUILTIN_VISUAL_STYLES } from '../../../../src/services/mv/model/visualStyles';
import { type Motif, writeMotif } from '../../../media/painting/motif';
import { readText, sceneOf } from '../../../media/painting/vocabulary';

/** The light and finish closest to each style, in the vocabulary of image seeds. */
const lookOfStyle: Record<string, string> = {
  vsm_storm_epic_monochrome: 'mono',
  vsm_existential_facial_chiaroscuro: 'night-mono',
  vsm_psychological_voyeurism: 'night-film',
  vsm_tatami_domestic_stillness: 'cream-film',
  vsm_humanist_environmental_realism: 'autumn-film',
  vsm_carnivalesque_baroque_dream: 'dusk-film',
  vsm_operatic_frontier_confrontation: 'dusk-film',
  vsm_uncanny_suburban_dream_noir: 'night-film',
  vsm_neon_temporal_dislocation: 'neon-film',
  vsm_minimal_landscape_ambiguity: 'cream',
  vsm_lyrical_natural_backlight: 'dusk',
  vsm_handpainted_ecological_adventure: 'day-watercolour',
  vsm_pastel_luxury_alienation: 'spring',
  vsm_storybook_symmetrical_tableau: 'spring',
  vsm_art_nouveau_botanical_flow: 'autumn-watercolour',
  vsm_impressionist_plein_air_light: 'day-oil',
  vsm_surrealist_oneiric_juxtaposition: 'violet',
  vsm_pop_art_halftone_repetition: 'print',
  vsm_tactile_editorial_collage: 'cream-print',
  vsm_bamboo_ink_wuxia: 'ink',
  vsm_green_landscape_scroll: 'day-watercolour',
  vsm_dunhuang_flying_gilded: 'autumn-oil',
  vsm_oriental_shadow_puppetry: 'autumn-film',
  vsm_oriental_neon_future_city: 'neon',
  vsm_solarpunk_ecological_future: 'day',
  vsm_lunar_dust_brutalist_frontier: 'night-mono',
  vsm_bioluminescent_alien_sanctum: 'aurora',
  vsm_kaleidoscopic_prismatic_dance: 'violet',
  vsm_moonlit_dark_fable: 'night',
};

/** Either one style for all scripts, or one each for the first ones. */
export function visualStylePlanOf(
  chosenIds: string[],
  isSingle: boolean,
  index: number,
): VisualStylePlan | null {
  const id = chosenIds[isSingle ? 0 : index];
  const style = BUILTIN_VISUAL_STYLES.find((known) => known.id === id);
  if (!style) return null;
  const { version, nameZh, nameEn } = style;
  const description = { visual_style: nameEn, color_lighting: nameEn, grain_texture: nameEn };
  return normalizeVisualStylePlan({
    schema_version: 'visual-style-plan-v1',
    source: 'library',
    mode: { id, version, name_zh: nameZh, name_en: nameEn, natural_language: description },
  });
}

/** An image seed for the motif, in the style that was chosen for the script. */
export const styledSeed = (motif: Motif, id: string, plan: VisualStylePlan | null): string =>
  [lookOfStyle[plan?.mode.id ?? ''], ...writeMotif(motif), id].filter(Boolean).join('-');

/** What a text shows; where it names no place, or only a vague one such as "summer", the brief does. */
export function sceneIn(text: string, brief: string): Motif {
  const both = `${text}。${brief}`;
  const { place } = readText(text);
  return sceneOf(place && place === readText(both).place ? text : both);
}
