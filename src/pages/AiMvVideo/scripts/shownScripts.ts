import type { MvSceneTone } from '@/features/mv/MvSceneThumb';
import { type MvScript, normalizeScript, SCRIPT_COUNT } from '@/services/mv/model/generation/script';
import { mvText } from '../store/texts';

const SCRIPT_TONES: MvSceneTone[] = ['rain', 'shore', 'signal', 'orbit'];

/** The tone determines a script's placeholder image, and is sent with requests. */
export type ShownScript = MvScript & { tone: MvSceneTone };

export const withTones = (scripts: readonly MvScript[]): ShownScript[] =>
  scripts.map((script, index) => ({ ...script, tone: SCRIPT_TONES[index % SCRIPT_TONES.length]! }));

/** They have the ids of the expected scripts, so that each is replaced when its script arrives. */
export const pendingScriptPlaceholders = (): MvScript[] =>
  Array.from({ length: SCRIPT_COUNT }, (_, index) =>
    normalizeScript(
      {
        title: mvText('script_pending_title', { count: index + 1 }),
        direction: mvText('script_pending_direction'),
        summary: mvText('script_pending_summary'),
        tags: [mvText('script_pending_tag_script'), mvText('script_pending_tag_image')],
        body: mvText('script_pending_body'),
        script_generation_status: 'pending',
      },
      index,
    ),
  );

/** The scripts that the server has written so far, and placeholders for the others. */
export const withPlaceholders = (scripts: readonly MvScript[]): MvScript[] =>
  pendingScriptPlaceholders().map((expected) => scripts.find(({ id }) => id === expected.id) ?? expected);
