import { startPoller } from '@/lib/async/poller';
import type { JsonRecord } from '@/lib/values';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { isUndecided } from '@/services/api/failures';
import { isRequestOpen } from '@/services/membership/paidRequest';
import { mergeCharacterImages } from '@/services/mv/model/draft/merges';
import { normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import {
  type MvCharacterImage,
  normalizeCharacterImage,
  normalizeCharacterImages,
  onePerCharacterIndex,
} from '@/services/mv/model/generation/characterImage';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import {
  type MvGenerationInput,
  pendingGenerationInput,
} from '@/services/mv/model/generation/generationInput';
import type { MvScript } from '@/services/mv/model/generation/script';
import { paidMvRequest } from '@/services/mv/mvRequest';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { markBusy } from '../store/busyIds';
import { discardUnsentResults, reloadProject } from '../store/hydrate';
import { saveDraft } from '../store/projectSaver';
import { hasNewerResults, knownStoryboards, orderInPlaceOf, projectFields } from '../store/requestFields';
import { watchScope } from '../store/scope';
import { scopedRequest } from '../store/scopedRequest';
import {
  characterGenerationCount,
  characterGenerationPending,
  expectedCharacterCount,
  scopeKey,
  selectedScriptRecord,
} from '../store/selectors';
import type { WorkspaceState } from '../store/state';
import { failureText, type MvTextKey, mvText } from '../store/texts';
import type { Workspace, WorkspaceRule } from '../store/workspace';
import { changeCharacterImage, discardStoryboards, isAiMade, selectionOf } from './characterSelection';

const CHARACTER_LIMIT_MS = 15 * 60_000;
const LIMIT_RETRY_MS = 5000;

const descriptionOf = (script: MvScript): string =>
  [script.protagonist_1_description, script.character_scene_brief, script.summary].find((text) =>
    text.trim(),
  ) ?? '';

const buildCharacterRequest = (state: WorkspaceState, script: MvScript) => ({
  ...projectFields(state),
  song: state.song,
  script,
  character_description: descriptionOf(script),
  protagonist_count: expectedCharacterCount(state),
  image_model: state.characterImageModel,
});

type Action = 'generate' | 'regenerate-image';

const pathOf = (action: Action): string => `/api/mv-video/characters/${action}`;

const send = (
  action: Action,
  json: JsonRecord,
  content: unknown,
  options: Parameters<typeof paidMvRequest>[3],
): Promise<JsonRecord> => paidMvRequest(pathOf(action), json, content, options);

const showError = (workspace: Workspace, key: MvTextKey): void =>
  workspace.set({ characterError: mvText(key) });

const isAlive = (image: MvCharacterImage): boolean => image.image_status !== 'failed';

/**
 * The images are included in the price, so a new set is possible only when all generated images have failed.
 */
export const canGenerateCharacters = (state: WorkspaceState): boolean =>
  !characterGenerationPending(state) &&
  !state.characterImages.some((image) => isAiMade(image) && isAlive(image));

const placeholders = (count: number): MvCharacterImage[] =>
  Array.from({ length: count }, (_, position) => {
    const image = normalizeCharacterImage({}, position);
    return {
      ...image,
      title: mvText('character_image_pending', {
        character: image.character_index,
        variant: image.variant_index,
      }),
    };
  });

/** Whether the server still has leads that were just given up for one from the vault. It draws no others then. */
function hasDiscardedLeads({ project, discardedGenerations }: WorkspaceState): boolean {
  const stored = project && resolveProjectWorkflowDraft(project).characterGenerationInput;
  return discardedGenerations.includes(stored?.clientRequestId ?? '');
}

async function saveChoice(workspace: Workspace): Promise<boolean> {
  const isCurrent = watchScope(workspace);
  workspace.set({ characterRequestRunning: true, characterError: '' });
  const failure = await saveDraft(workspace);
  if (!isCurrent()) return false;
  const characterError = failure ? failureText(failure, 'err_character_generate_failed') : '';
  workspace.set({ characterRequestRunning: false, characterError });
  return !failure;
}

export async function generateCharacterImages(workspace: Workspace): Promise<void> {
  if (!canGenerateCharacters(workspace.get())) return;
  const script = selectedScriptRecord(workspace.get());
  if (!script) return showError(workspace, 'err_character_script_required');
  if (!descriptionOf(script)) return showError(workspace, 'err_character_description_required');
  if (hasDiscardedLeads(workspace.get()) && !(await saveChoice(workspace))) return;

  const state = workspace.get();
  const input = orderInPlaceOf(state, state.characterGenerationInput, state.storyboardGenerationInput);
  workspace.set({
    ...selectionOf([]),
    characterImages: placeholders(characterGenerationCount(state)),
    characterGenerationInput: input,
    characterMode: 'ai',
    characterPreviewId: '',
  });
  discardStoryboards(workspace);
  await requestCharacterImages(workspace, input);
}

/**
 * Also called after a reload, since the request may never have arrived. The server recognises a repeat by its
 * id.
 */
async function requestCharacterImages(workspace: Workspace, input: MvGenerationInput): Promise<void> {
  const state = workspace.get();
  const script = selectedScriptRecord(state);
  if (!script) return;
  const body = buildCharacterRequest(state, script);
  const { clientRequestId } = input;
  const isCurrent = watchScope(workspace);
  workspace.set({ characterRequestRunning: true, characterError: '' });

  /**
   * The images that the server has stored for this request. Those from before the request don't show its
   * outcome.
   */
  async function readStoredImages() {
    const project = await reloadProject(workspace, body.project_id);
    const draft = normalizeWorkflowDraft(project?.metadata);
    return draft?.characterGenerationInput?.clientRequestId === clientRequestId ? draft.characterImages : [];
  }

  await scopedRequest(workspace, {
    send: () =>
      send('generate', { ...body, known_generations: input.knownGenerations }, clientRequestId, {
        requestId: clientRequestId,
      }),
    async onSuccess(reply) {
      const images = normalizeCharacterImages(reply.images);
      if (images.length === 0) throw new Error(mvText('err_character_incomplete'));
      workspace.set(({ characterImages }) => ({
        characterImages: mergeCharacterImages(images, characterImages, MUSIC_CDN_HOST),
      }));
      await readStoredImages();
      if (!isCurrent()) return;
      workspace.set({
        characterGenerationInput: { ...input, status: 'succeeded' },
        characterAssetsNeedReview: false,
      });
    },
    async onFailure(error) {
      const stored = await readStoredImages();
      if (!isCurrent() || stored.some(isAlive)) return;
      if (hasNewerResults(error)) {
        discardUnsentResults(workspace);
        return showError(workspace, 'newer_leads_shown');
      }
      const errorMessage = failureText(error, 'err_character_generate_failed');
      if (stored.length > 0) workspace.set({ characterError: errorMessage });
      // Without an answer the request may have arrived, so the placeholders stay and the project is polled.
      else if (!isUndecided(error)) showRefusal(workspace, { ...input, status: 'failed', errorMessage });
    },
  });
  if (isCurrent()) workspace.set({ characterRequestRunning: false });
}

/** Repeats an unanswered request. */
export const resumeCharacterGeneration: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations, characterGenerationPending(state)],
    (state) => {
      if (state.draftStatus !== 'loaded' || !characterGenerationPending(state)) return;
      const input = state.characterGenerationInput;
      if (input?.clientRequestId && input.status === 'pending' && !state.characterRequestRunning)
        void requestCharacterImages(workspace, input);
    },
  );

const isAwaitingImages = (state: WorkspaceState): boolean =>
  characterGenerationPending(state) && !state.characterRequestRunning;

/**
 * Reports a failure after a time limit, because images that never arrive would block the branch forever. A phone may
 * sleep through the limit while they are drawn, so the project is read first.
 */
export const endCharacterWait: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations, isAwaitingImages(state)],
    (state) => {
      const projectId = state.project?.id;
      if (!projectId || state.draftStatus !== 'loaded' || !isAwaitingImages(state)) return;
      const poller = startPoller(
        async ({ signal }) => {
          const project = await reloadProject(workspace, projectId);
          const latest = workspace.get();
          if (!project || signal.aborted || !isAwaitingImages(latest)) return;
          const input = latest.characterGenerationInput ?? pendingGenerationInput('');
          const errorMessage = mvText('err_character_generate_failed');
          showRefusal(workspace, { ...input, status: 'failed', errorMessage });
        },
        { firstDelayMs: CHARACTER_LIMIT_MS, intervalMs: LIMIT_RETRY_MS },
      );
      return poller.stop;
    },
  );

function showRefusal(workspace: Workspace, input: MvGenerationInput): void {
  workspace.set(({ characterImages }) => ({
    characterGenerationInput: input,
    characterError: input.errorMessage,
    characterImages: characterImages.map((image) =>
      image.image_url ? image : { ...image, image_status: 'failed', image_error: input.errorMessage },
    ),
  }));
}

/** A new set of images has the same ids, so the content includes the generation's id. */
const redrawContent = (state: WorkspaceState, { id, prompt }: MvCharacterImage) => [
  state.characterGenerationInput?.clientRequestId,
  id,
  prompt.trim(),
  state.characterImageModel,
];

export function regenerateCharacterImage(workspace: Workspace, image: MvCharacterImage): Promise<void> {
  const known = knownStoryboards(workspace.get());
  if (workspace.get().selectedCharacters.includes(image.id) && image.prompt.trim())
    discardStoryboards(workspace);
  return redraw(workspace, image, known);
}

/** Asks again for the redrawn images that an earlier visit was still waiting for. */
export const resumeCharacterRedraws: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations],
    (state) => {
      if (state.draftStatus !== 'loaded') return;
      const isCurrent = watchScope(workspace, workspace.tokens.opening.watch());
      for (const image of state.characterImages.filter(isAiMade)) {
        void isRequestOpen([pathOf('regenerate-image'), redrawContent(state, image)]).then((isOpen) => {
          // If it never arrived, storyboards may have been made from the former image since.
          if (isOpen && isCurrent()) void redraw(workspace, image, state.discardedGenerations);
        });
      }
    },
  );

async function redraw(
  workspace: Workspace,
  image: MvCharacterImage,
  known_generations: string[],
): Promise<void> {
  const state = workspace.get();
  if (state.regeneratingCharacterIds.includes(image.id)) return;
  const prompt = image.prompt.trim();
  const script = selectedScriptRecord(state);
  if (!prompt) return showError(workspace, 'err_character_prompt_required');
  if (!script) return showError(workspace, 'err_character_script_required');

  const body = buildCharacterRequest(state, script);
  const content = redrawContent(state, image);
  // An existing image stays visible during the attempt.
  const showAttempt = (statusWithoutImage: 'pending' | 'failed', error: string) => {
    const image_status = image.image_url ? image.image_status : statusWithoutImage;
    changeCharacterImage(workspace, image.id, { image_status, image_error: error });
    workspace.set({ characterError: error });
  };
  showAttempt('pending', '');
  // A new set has the same ids, so a late answer would bring back a lead that was given up for one from the vault.
  const discarded = new AbortController();
  const stopWatching = workspace.store.subscribe(({ discardedGenerations }) => {
    const generation = state.characterGenerationInput?.clientRequestId ?? '';
    if (discardedGenerations.includes(generation)) discarded.abort();
  });

  const unmark = markBusy(workspace, 'regeneratingCharacterIds', image.id);
  await scopedRequest(workspace, {
    onSettled: unmark,
    send: () =>
      send('regenerate-image', { ...body, image, prompt, known_generations }, content, {
        signal: discarded.signal,
      }).finally(stopWatching),
    onSuccess(reply) {
      const [drawn] = normalizeCharacterImages([reply.image]);
      if (drawn && !discarded.signal.aborted) takeRegenerated(workspace, image, drawn);
    },
    async onFailure(error) {
      if (discarded.signal.aborted) return;
      // The server may still be generating the image: the project poll then fetches it.
      if (isUndecided(error)) changeCharacterImage(workspace, image.id, { image_status: 'pending' });
      else if (hasNewerResults(error)) {
        showAttempt('failed', '');
        // Otherwise this page's older image would be saved over the newer one.
        unmark();
        await saveDraft(workspace);
        const isUsed = workspace.get().storyboards.length > 0;
        showError(workspace, isUsed ? 'newer_storyboards_shown' : 'newer_leads_shown');
      } else showAttempt('failed', failureText(error, 'err_character_regenerate_failed'));
    },
  });
}

/** Changes the current list, so that answers may arrive in any order. */
function takeRegenerated(workspace: Workspace, former: MvCharacterImage, drawn: MvCharacterImage): void {
  workspace.set((state) => {
    const held = state.characterImages.find(({ id }) => id === former.id);
    // Typed while the image was being drawn.
    const isTyped = held !== undefined && held.prompt !== former.prompt;
    const shown = isTyped ? { ...drawn, prompt: held.prompt } : drawn;
    const characterImages = [shown, ...state.characterImages.filter(({ id }) => id !== drawn.id)];
    const wanted = state.selectedCharacters.map((id) =>
      id === former.id && hasReadyImage(drawn) ? drawn.id : id,
    );
    return {
      characterImages,
      characterAssetsNeedReview: false,
      ...selectionOf(onePerCharacterIndex(wanted, characterImages.filter(hasReadyImage))),
    };
  });
}
