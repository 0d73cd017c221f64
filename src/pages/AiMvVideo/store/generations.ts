import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import type { MvGenerationInput } from '@/services/mv/model/generation/generationInput';

interface GeneratedFields {
  input: keyof MvWorkflowDraft;
  list: keyof MvWorkflowDraft;
  flags: readonly (keyof MvWorkflowDraft)[];
  choices: readonly (keyof MvWorkflowDraft)[];
}

/**
 * The request of each kind of results, their list, what the server notes about them, and what the user chooses among
 * them or sets for them.
 */
export const GENERATED = {
  scripts: { input: 'scriptGenerationInput', list: 'generatedScripts', flags: [], choices: [] },
  leads: {
    input: 'characterGenerationInput',
    list: 'characterImages',
    flags: ['characterAssetsNeedReview'],
    choices: ['characterMode', 'selectedCharacter', 'selectedCharacters'],
  },
  storyboards: {
    input: 'storyboardGenerationInput',
    list: 'storyboards',
    flags: [],
    choices: ['selectedStoryboard', 'selectedStoryboards', 'videoGeneration'],
  },
} as const satisfies Record<string, GeneratedFields>;

export const isSameRequest = (one: MvGenerationInput | null, other: MvGenerationInput | null): boolean =>
  one?.clientRequestId === other?.clientRequestId;

export const isDiscarded = (
  { discardedGenerations }: Pick<MvWorkflowDraft, 'discardedGenerations'>,
  request: MvGenerationInput | null,
): boolean => request !== null && discardedGenerations.includes(request.clientRequestId);
