/*
 * Draws the candidates for an MV's leads and redraws single ones. An order replaces the draft's
 * images with new ones and starts one job for each in the same transaction. Each job later finds
 * its image in the draft by id and fills it in, and the one that leaves no image pending marks the
 * order as succeeded. A redraw is charged separately, works on an image that is already there, and
 * keeps the request open until the job has ended. Since the jobs share one draft, each reads it
 * anew before writing.
 */
import { z } from 'zod';
import { IMAGE_PROMPT_MAX_LENGTH } from '../../../src/services/media/model/imageQueues';
import {
  CHARACTER_VARIANT_COUNT,
  type MvCharacterImage,
  normalizeCharacterImage,
} from '../../../src/services/mv/model/generation/characterImage';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { lookSheetUrl } from '../../media/urls';
import {
  generationFields,
  imageCharge,
  knownGenerations,
  type Language,
  ownBranch,
  requireKnownResults,
  requireKnownStoryboards,
  requireShownImage,
  resultsChanged,
} from '../../records/mv/branchRequests';
import { type DraftRef, readDraft, updateDraft } from '../../records/mv/drafts';
import { projectReply } from '../../records/mv/replies';
import { withoutStoryboards } from '../../records/mv/storyboards';
import { type Owner, requireProfile } from '../../requests';
import { leadPrompt } from './story/leadPrompts';
import { lookSheetSeed } from './story/leads';
import { inLanguage, LIGHTINGS } from './story/material';

const CHARACTERS = '/api/mv-video/characters';
const IMAGE_SECONDS = 2.5;
const SECONDS_BETWEEN_IMAGES = 0.6;

const requestFields = { ...generationFields, project_id: field.key, branch_id: field.key };

interface Drawing {
  ref: DraftRef;
  /**
   * Links the job to its image in the draft, which may have been replaced by the time the job
   * finishes.
   */
  imageId: string;
  prompt: string;
  model: string;
  /** Of the leads that it was drawn with; absent for a redraw. */
  description?: string;
}

/**
 * Makes one candidate per description and lighting, lead by lead. Two descriptions and two
 * lightings give lead 1 look 1, lead 1 look 2, lead 2 look 1, lead 2 look 2.
 */
function candidatesFor(descriptions: string[], language: Language): MvCharacterImage[] {
  const say = inLanguage(language);
  const variants = descriptions.flatMap((description, leadIndex) =>
    LIGHTINGS.slice(0, CHARACTER_VARIANT_COUNT).map((lighting, variantIndex) => {
      const [lead, variant] = [leadIndex + 1, variantIndex + 1];
      return {
        title: say([
          `主角${lead} · 造型${variant}`,
          `主角${lead} · 造型${variant}`,
          `Lead ${lead} · Look ${variant}`,
        ]),
        style_notes: say(lighting),
        prompt: leadPrompt(description, say(lighting)),
      };
    }),
  );
  // The variants carry no id yet. The generate route takes one from each normalized image to link
  // it to its job.
  return variants.map(normalizeCharacterImage);
}

/** Stores the failure with the image, for users who have left the project meanwhile. */
async function noteFailure(rows: Queries, { ref, imageId }: Drawing, image_error: string): Promise<void> {
  // Only the error changes, so a picture from before the failed redraw stays. If the image is
  // gone, the list is written back as it was.
  const { characterImages } = await readDraft(rows, ref);
  await updateDraft(rows, ref, {
    characterImages: characterImages.map((image) =>
      image.id === imageId ? { ...image, image_error } : image,
    ),
  });
}

/** The scripts' price includes one drawing of the leads, and another one only when their description has changed. */
async function requireNewLeads(rows: Queries, owner: Owner, images: MvCharacterImage[], description: string) {
  // Only finished images that are still in the draft count. If none has finished, the list is
  // empty, nothing matches, and the same description may be drawn again.
  const finished = images.filter((image) => image.image_status === 'ready').map(({ id }) => id);
  // A redraw's input has no description, so it never matches here, but the job that first drew the
  // image still does.
  const drawn = await rows.one(
    `select from jobs where user_id = $1 and kind = 'mv-character' and status = 'succeeded'
      and input ->> 'imageId' = any ($2) and input ->> 'description' = $3 limit 1`,
    [owner.profileId, finished, description],
  );
  if (drawn) throw new HttpError(409, '主角形象已生成，修改人物描述后才能重新生成');
}

export const mvCharacters: RouteModule = (routes, { db, jobs }) => {
  const draw = jobs.kind<Drawing & { isRedraw?: boolean }, MvCharacterImage>('mv-character', {
    seconds: IMAGE_SECONDS,
    async finish(rows, { id, input: { ref, imageId, prompt, model, isRedraw } }) {
      const { characterImages: held, characterGenerationInput: input } = await readDraft(rows, ref);
      const former = held.find((image) => image.id === imageId);
      // A new order may have replaced the images while this job ran, and its result then has no
      // place to go.
      if (!former) throw new HttpError(409, '主角形象已更换');
      // Only redraws heed the marker; an ordered image with it in the prompt is drawn anyway.
      if (isRedraw && prompt.includes('#fail')) throw new HttpError(502, '主角形象生成失败');
      // The seed combines the prompt's first line with the job's id. That id is also kept as the
      // trace id, against which a later redraw request is checked.
      const image: MvCharacterImage = {
        ...former,
        prompt,
        image_status: 'ready',
        image_error: '',
        image_url: lookSheetUrl(lookSheetSeed(prompt.split('\n')[0]!, id)),
        image_model: model,
        image_trace_id: id,
      };
      const characterImages = held.map((other) => (other === former ? image : other));
      // Looks at the new list, in which this image is already ready. In the old one, its own
      // pending entry would keep the order from being completed.
      const isLast = characterImages.every((other) => other.image_status !== 'pending');
      // Spreading a false or missing value adds nothing, so the review flag is touched only by
      // redraws, and the order only when the draft has one.
      await updateDraft(rows, ref, {
        characterImages,
        ...(isRedraw && { characterAssetsNeedReview: false }),
        ...(input && isLast && { characterGenerationInput: { ...input, status: 'succeeded' } }),
      });
      return image;
    },
  });

  // Included in the price of the scripts. Responds immediately; the images follow in the draft.
  routes.post(`${CHARACTERS}/generate`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      ...requestFields,
      character_description: field.requiredText('人物描述', 4000),
      known_generations: knownGenerations,
    });
    const requestId = body.client_request_id;
    // The checks, the new images and their jobs share one transaction: if one job can't be
    // started, the draft keeps its former images.
    const { ref, images } = await db.transaction(async (rows) => {
      const { ref, script, draft } = await ownBranch(rows, owner, body.project_id, body.branch_id);
      // An autosave may store the request's id before the request arrives, so only existing images prove a
      // repeat.
      const isRepeated = draft.characterGenerationInput?.clientRequestId === requestId;
      if (isRepeated && draft.characterImages.length > 0) return { ref, images: draft.characterImages };
      // Another device has discarded what this order had drawn, and a late repeat would replace its choice.
      if (draft.discardedGenerations.includes(requestId)) throw resultsChanged();
      // The update below discards the storyboards along with the images, so the page must know the
      // results of both.
      for (const input of [draft.characterGenerationInput, draft.storyboardGenerationInput])
        requireKnownResults(input, body.known_generations);
      // An empty second description is dropped, which leaves a single lead.
      const descriptions = [body.character_description, script.protagonist_2_description.trim()].filter(
        Boolean,
      );
      // Every job of the order stores this joined text, and the next order is compared with it, so
      // a change to either lead counts as new.
      const description = descriptions.join('\n');
      await requireNewLeads(rows, owner, draft.characterImages, description);
      const images = candidatesFor(descriptions, body.language);
      // The selection is cleared too, as it was made among the images that are replaced here.
      await updateDraft(rows, ref, {
        characterMode: 'ai',
        characterImages: images,
        characterGenerationInput: { clientRequestId: requestId, status: 'pending' },
        characterAssetsNeedReview: false,
        selectedCharacter: '',
        selectedCharacters: [],
        ...withoutStoryboards(draft),
      });
      for (const [index, { id: imageId, prompt }] of images.entries()) {
        // Spreads the images out: the first takes 2.5 seconds, the second 3.1 and the third 3.7.
        const seconds = IMAGE_SECONDS + index * SECONDS_BETWEEN_IMAGES;
        await draw(c, { ref, imageId, prompt, model: body.image_model, description }, { rows, seconds });
      }
      return { ref, images };
    });
    return c.json({ ok: true, images, project: await projectReply(db, ref.projectId) });
  });

  routes.post(`${CHARACTERS}/regenerate-image`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      ...requestFields,
      image: z.object({ id: field.key, image_trace_id: z.string().optional() }),
      prompt: field.requiredText('提示词', IMAGE_PROMPT_MAX_LENGTH),
      known_generations: knownGenerations,
    });
    const { ref } = await ownBranch(db, owner, body.project_id, body.branch_id);
    const drawing = {
      ref,
      imageId: body.image.id,
      prompt: body.prompt,
      model: body.image_model,
      isRedraw: true,
    };
    const job = await draw(c, drawing, {
      requestId: body.client_request_id,
      // The checks come before the charge and throw, so a redraw requested from an outdated page
      // costs nothing.
      async charge(rows) {
        await requireKnownStoryboards(rows, ref, body.known_generations);
        const { characterImages } = await readDraft(rows, ref);
        const stored = characterImages.find(({ id }) => id === body.image.id);
        requireShownImage(stored?.image_trace_id, body.image.image_trace_id);
        return imageCharge(c, 'mv.character.regenerate', body.image_model)(rows);
      },
    });
    // The failure is stored in a transaction of its own and then thrown again, so that the request
    // fails as well.
    const image = await jobs.resultOf(c, job).catch(async (error: Error) => {
      await db.transaction((rows) => noteFailure(rows, drawing, error.message));
      throw error;
    });
    return c.json({ ok: true, image, project: await projectReply(db, ref.projectId) });
  });
};
