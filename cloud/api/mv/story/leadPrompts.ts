import type { MvCharacterImage } from '../../../../src/services/mv/model/generation/characterImage';
import type { MvScript } from '../../../../src/services/mv/model/generation/script';

export const leadPrompt = (description: string, styleNotes: string): string =>
  `${description.trim()}\n${styleNotes}`;

/** Describes the leads as the changed script does, unless the user has edited their prompts. */
export function renewLeadPrompts(
  images: MvCharacterImage[],
  former: MvScript,
  script: MvScript,
): MvCharacterImage[] {
  return images.map((image) => {
    const promptFor = (text: MvScript) =>
      leadPrompt(text[`protagonist_${image.character_index}_description`], image.style_notes);
    return image.prompt === promptFor(former) ? { ...image, prompt: promptFor(script) } : image;
  });
}
