import { writeMotif } from '../../../media/painting/motif';
import { type Framing, writeShot } from '../../../media/painting/shots';
import { writeTint } from '../../../media/painting/tint';
import { sceneOf, withoutPeople } from '../../../media/painting/vocabulary';
import { inThread } from '../../../threads/inThread';
import { changesOf, usesOfReferences } from './edits';
import type { ImageOrder } from './painting';

type Composition = Pick<ImageOrder, 'tint' | 'reference' | 'words' | 'shot' | 'pictures' | 'ratio'>;

const tintOf = async (image: Uint8Array | undefined) =>
  (image && (await inThread('tintOf', new Uint8Array(image)))) || undefined;

/** How an image is made from its references: one is redrawn, some appear in it, or one gives it its colours. */
export async function composeFrom(
  prompt: string,
  references: Uint8Array[],
  keep: (image: Uint8Array) => Promise<string>,
): Promise<Composition> {
  const { edited, place, style, leads, shown } = usesOfReferences(prompt, references.length);
  const isNew = edited === undefined;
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
    [place, ...leads].map((index) => (index === undefined ? undefined : keep(references[index]!))),
  );
  const pictures = { place: placeUrl, leads: leadUrls.filter((url) => url !== undefined) };
  const base = references[edited ?? place ?? -1];
  const ratio = (base && (await inThread('ratioOf', new Uint8Array(base)))) || undefined;
  if (isNew)
    return { words, ratio, shot: shotFrom(leads.length + cast.length > 0 ? 'full' : 'scene'), pictures };

  const reference = await keep(references[edited]!);
  if (place !== undefined || setting.place) {
    pictures.leads.unshift(reference);
    return { words, ratio, shot: shotFrom('close'), pictures };
  }
  if (leads.length > 0)
    return { words, ratio, shot: shotFrom('wide'), pictures: { ...pictures, place: reference } };
  return { words, ratio, reference, shot: cast.length > 0 ? shotFrom('beside') : undefined };
}
