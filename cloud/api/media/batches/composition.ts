import { REMOVAL_IMPOSSIBLE } from '@/services/media/model/imageBatch';
import { HttpError } from '../../../contract';
import { writeMotif } from '../../../media/painting/motif';
import { type Framing, writeShot } from '../../../media/painting/shots';
import { writeTint } from '../../../media/painting/tint';
import { sceneOf, withoutPeople } from '../../../media/painting/vocabulary';
import { inThread } from '../../../threads/inThread';
import { changesOf, removalsIn, usesOfReferences } from './edits';
import type { ImageOrder } from './painting';
import type { ReferenceImage } from './references';

type Composition = Pick<ImageOrder, 'tint' | 'reference' | 'words' | 'shot' | 'pictures' | 'ratio'>;

const tintOf = async (image: ReferenceImage | undefined) =>
  (image && (await inThread('tintOf', new Uint8Array(image.bytes)))) || undefined;

/** How an image is made from its references: one is redrawn, some appear in it, or one gives it its colours. */
export async function composeFrom(prompt: string, given: ReferenceImage[]): Promise<Composition> {
  const references = [...given];
  const { edited, place, style, leads, shown } = usesOfReferences(prompt, references.length);
  const isNew = edited === undefined;
  if (!isNew) {
    const { names, isRequired } = removalsIn(prompt);
    const cleared = names.length > 0 ? await references[edited]!.without(names) : null;
    if (cleared) references[edited] = cleared;
    else if (isRequired)
      throw new HttpError(422, { code: REMOVAL_IMPOSSIBLE, message: '无法从这张图片中去掉所写的内容' });
  }
  if (isNew && place === undefined && leads.length === 0)
    return { tint: await tintOf(references[style ?? 0]) };

  const { figures, ...setting } = isNew ? sceneOf(prompt) : changesOf(prompt);
  const cast = (isNew && leads.length > 0 ? withoutPeople(figures) : figures).filter(
    (figure) => !shown.includes(figure.name),
  );
  const tint = style === undefined ? undefined : await tintOf(references[style]);
  const words = [...writeMotif({ ...setting, figures: [] }), ...(tint ? [writeTint(tint)] : [])].join('-');
  const shotFrom = (framing: Framing) => writeShot({ framing, cast });
  const [placeUrl, ...leadUrls] = await Promise.all(
    [place, ...leads].map((index) => (index === undefined ? undefined : references[index]!.keep())),
  );
  const pictures = { place: placeUrl, leads: leadUrls.filter((url) => url !== undefined) };
  const base = references[edited ?? place ?? -1];
  const ratio = (base && (await inThread('ratioOf', new Uint8Array(base.bytes)))) || undefined;
  if (isNew)
    return { words, ratio, shot: shotFrom(leads.length + cast.length > 0 ? 'full' : 'scene'), pictures };

  const reference = await references[edited]!.keep();
  if (place !== undefined || setting.place) {
    pictures.leads.unshift(reference);
    return { words, ratio, shot: shotFrom('close'), pictures };
  }
  if (leads.length > 0)
    return { words, ratio, shot: shotFrom('wide'), pictures: { ...pictures, place: reference } };
  return { words, ratio, reference, shot: cast.length > 0 ? shotFrom('beside') : undefined };
}
