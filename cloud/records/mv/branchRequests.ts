import type { Context } from 'hono';
import { z } from 'zod';
import { IMAGE_GENERATION_QUEUES, type ImageQueue } from '../../../src/services/media/model/imageQueues';
import type { MvGenerationInput } from '../../../src/services/mv/model/generation/generationInput';
import { normalizeScript } from '../../../src/services/mv/model/generation/script';
import type { UiLanguage } from '../../../src/texts/languages';
import { type CloudEnv, HttpError, type Queries } from '../../contract';
import { field } from '../../input';
import { type Owner, requireProfile } from '../../requests';
import { spendPoints } from '../points';
import { type ActionKey, imageQueuePoints } from '../prices';
import { type DraftRef, readDraft } from './drafts';
import { branchOf, ownProject } from './projects';

export const BRANCH_PATH = '/api/mv-video/projects/:id/branches/:branchId';

export const LANGUAGES = ['zh-CN', 'zh-TW', 'en'] as const satisfies readonly UiLanguage[];
export type Language = (typeof LANGUAGES)[number];

/** Identify a branch in a body or a query. */
export const branchIds = { project_id: field.key, branch_id: field.key };

/** The fields that most generation requests carry. */
export const generationFields = {
  client_request_id: field.key,
  language: z.enum(LANGUAGES).catch('zh-CN'),
  image_model: z.enum(IMAGE_GENERATION_QUEUES),
};

/** The generations whose results a page knows when it orders new ones in their place. */
export const knownGenerations = z.array(field.key).optional();

/** What a page has edited of a record. Its other fields may be older than the stored ones, which stay. */
export const changedFields = z.array(field.key).max(50).optional();

/** The edited fields as they were when the page's user typed over them. */
export const replacedTexts = field.object.optional();

/** Refuses a text that was typed over another one than the stored. A repeated request finds its own there. */
export function requireReplacedTexts<Texts extends object>(
  stored: Texts,
  sent: Texts,
  replaced: object = {},
): void {
  const isKnown = ([name, text]: [string, unknown]) => {
    const [now, edited] = [stored, sent].map((texts) => JSON.stringify(texts[name as keyof Texts]));
    return now === edited || now === JSON.stringify(text);
  };
  if (!Object.entries(replaced).every(isKnown))
    throw new HttpError(409, { code: 'TEXTS_CHANGED', message: '文字已在别处修改' });
}

export const resultsChanged = () =>
  new HttpError(409, { code: 'RESULTS_CHANGED', message: '已有更新的生成结果' });

/** Refuses an order that would replace results which its page hasn't seen, or build on others than it shows. */
export function requireKnownResults(stored: MvGenerationInput | null, known?: string[]): void {
  if (!stored || stored.status === 'failed' || !known || known.includes(stored.clientRequestId)) return;
  throw resultsChanged();
}

/** One of the owner's branches with its script and draft; `ref` is for `updateDraft`. */
export async function ownBranch(rows: Queries, owner: Owner, projectId: string, branchId: string) {
  const project = await ownProject(rows, owner, projectId);
  const branch = await branchOf(rows, project.id, branchId);
  const ref = { projectId: project.id, branchId: branch.id };
  return { ref, script: normalizeScript(branch.script), draft: await readDraft(rows, ref) };
}

export type OwnBranch = Awaited<ReturnType<typeof ownBranch>>;

/** The `charge` of a job that draws one image. */
export const imageCharge = (c: Context<CloudEnv>, action: ActionKey, model: ImageQueue) => (rows: Queries) =>
  spendPoints(rows, requireProfile(c).profileId, action, 1, c.get('now'), imageQueuePoints[model]);

/** Refuses to replace an image from which storyboards were made that the page hasn't seen. */
export async function requireKnownStoryboards(rows: Queries, ref: DraftRef, known?: string[]): Promise<void> {
  requireKnownResults((await readDraft(rows, ref)).storyboardGenerationInput, known);
}

/** Refuses to redraw an image in whose place the page shows an older one. */
export function requireShownImage(stored = '', shown = stored): void {
  if (shown !== stored) throw resultsChanged();
}
