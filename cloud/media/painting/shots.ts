import type { Image } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import { type Easel, relief } from './canvas';
import { type Cut, createLook, cuts, heightOf, type Look, lookAs, lookAt } from './figures/drawings/looks';
import { drawPerson, type PoseName } from './figures/drawings/people';
import { isPerson } from './figures/figures';
import { readFigures, type Subject, writeFigures } from './motif';
import type { Ground } from './places/place';
import { castShadow, everyOne, isWhole, moveCloser, placeBust, placeFigure, placePicture } from './subjects';
import { tones } from './wording';

/** `beside` adds to an image, and leaves its middle to what it shows. */
export type Framing = 'scene' | 'wide' | 'beside' | 'medium' | 'close' | 'full';

export interface Shot {
  framing: Framing;
  /** Whether it is the shot's last frame. */
  isEnd?: boolean;
  /** The seeds of the main characters' look sheets. */
  leads?: string[];
  /** What else is in the picture. If there is anything, nobody stands in for missing leads. */
  cast?: Subject[];
}

const LEAD = '-as-';
const CAST = '-with-';

/** The part of a seed that films people in the scene that its first part describes. */
export function writeShot({ framing, isEnd, leads = [], cast = [] }: Shot): string {
  const camera = isEnd ? `${framing}-end` : framing;
  const head = cast.length > 0 ? camera + CAST + writeFigures(cast).join('-') : camera;
  return [head, ...leads].join(LEAD);
}

export function readShot(text: string): Shot {
  const [head = '', ...leads] = text.split(LEAD);
  const [camera = '', cast = ''] = head.split(CAST);
  const [framing, end] = camera.split('-');
  return { framing: framing as Framing, isEnd: end === 'end', leads, cast: readFigures(cast) };
}

/**
 * The look of the person that a seed stands for, the same in every image. A seed like "long-2" names the hair, and one
 * like "person-xwoman-xold-2" more of it.
 */
export function lookOf(seed: string): Look {
  const cut = cuts.find((name): name is Cut => seed.startsWith(`${name}-`));
  const look = createLook(seededRandom(`avatar ${seed}`), cut);
  const [person] = readFigures(seed);
  if (!person) return look;
  const { tone, sex, age } = person;
  return {
    ...lookAt(lookAs(look, sex), age),
    ...(cut && { cut }),
    ...(tone && { cloth: tones[tone].colour }),
  };
}

/** The animals among the main characters. */
export const animalsIn = (leads: string[]): Subject[] =>
  leads.flatMap(readFigures).filter(({ name }) => !isPerson(name));

/** The height of a character's picture, by how close the shot is. */
const PICTURE_HEIGHTS: Record<Framing, number> = {
  scene: 0,
  beside: 0,
  wide: 0.46,
  full: 0.66,
  medium: 0.74,
  close: 0.9,
};

const NEAR_GROUND = { x: 0.5, y: 0.92, height: 0.42 };

/** How much larger than an adult's share of the image the things in a shot are, and how much closer the place. */
const CLOSE_UPS: Partial<Record<Framing, { height: number; zoom: number }>> = {
  full: { height: 0.62, zoom: 1.2 },
  medium: { height: 0.8, zoom: 1.35 },
  close: { height: 1.05, zoom: 1.9 },
};

function placeCast(
  easel: Easel,
  place: Ground,
  { framing, isEnd, cast = [] }: Shot,
  hasLeads: boolean,
): void {
  const things = everyOne(cast).filter(isWhole);
  const side = place.x < 0.5 ? -1 : 1;
  const closeUp = CLOSE_UPS[framing];
  if (closeUp && !hasLeads) moveCloser(easel, closeUp.zoom, [0.5, 0.8], 0.006);
  const ground = {
    x: hasLeads ? 0.5 - side * 0.28 : 0.5 + (isEnd ? side * 0.12 : 0),
    y: closeUp ? 0.95 : Math.max(place.y, 0.8),
    height: closeUp ? closeUp.height * (hasLeads ? 0.6 : 1) : Math.max(hasLeads ? 0.28 : 0.36, place.height),
  };
  for (const [index, thing] of things.entries()) placeFigure(easel, thing, ground, index, things.length);
}

/** Shows the main characters and whatever else is there, from the distance that the shot asks for. */
export function film(easel: Easel, place: Ground, shot: Shot, pictures: Image[] = []): void {
  const { framing, leads = [] } = shot;
  const isScene = framing === 'scene';
  const people = leads.filter((lead) => animalsIn([lead]).length === 0);
  const cast = [...(isScene ? [] : animalsIn(leads)), ...(shot.cast ?? [])];
  const hasLeads = !isScene && (people.length > 0 || pictures.length > 0 || cast.length === 0);
  if (hasLeads) filmLeads(easel, place, { ...shot, leads: people }, pictures);
  if (cast.length > 0) placeCast(easel, place, { ...shot, cast }, hasLeads);
  if (isScene || (framing === 'wide' && pictures.length === 0)) place.front?.();
}

/** The pictures of the main characters, if there are any, replace painted people. */
function filmLeads(
  easel: Easel,
  place: Ground,
  { framing, isEnd = false, leads = [] }: Shot,
  pictures: Image[],
): void {
  const side = place.x < 0.5 ? -1 : 1;
  if (pictures.length > 0) {
    // More than two of them share the width.
    const height = Math.min(PICTURE_HEIGHTS[framing], pictures.length > 2 ? 1.15 / pictures.length : 1);
    const middle = 0.5 + side * (pictures.length > 1 ? 0 : isEnd ? 0.04 : 0.14);
    for (const [index, picture] of pictures.entries())
      placePicture(easel, picture, middle + (index - (pictures.length - 1) / 2) * height * 0.8, height);
    return;
  }
  const looks = (leads.length > 0 ? leads : ['lead']).map(lookOf);

  if (framing === 'close' || framing === 'medium') {
    const isClose = framing === 'close';
    moveCloser(easel, isClose ? 1.9 : 1.35, [0.5 + side * 0.3, 0.55], isClose ? 0.016 : 0.006);
    const middle = 0.5 + side * (isClose ? 0.1 : 0.2) * (looks.length > 1 ? 0 : 1);
    const scale = isClose ? 0.29 : 0.165;
    const gap = scale * (isClose ? 2.1 : 2.5);
    for (const [index, look] of looks.entries()) {
      const turn = (looks.length > 1 ? 1 - 2 * index : -side) * (isEnd ? 0.25 : 0.75);
      const x = middle + (index - (looks.length - 1) / 2) * gap;
      placeBust(easel, look, {
        x,
        y: isClose ? 0.5 : 0.47,
        scale,
        turn,
        closed: isClose && !isEnd,
        smile: isEnd ? 1 : 0.3,
      });
    }
    return;
  }

  const isFull = framing === 'full';
  const ground = isFull || place.height === 0 ? NEAR_GROUND : place;
  if (isFull) moveCloser(easel, 1.2, [0.5 - side * 0.4, 0.55], 0.003);
  const height = isFull ? 0.66 : Math.max(0.24, ground.height * 0.85);
  const pose: PoseName = isFull ? 'reach' : isEnd ? 'stand' : 'walk';
  for (const [index, look] of looks.entries()) {
    const x = ground.x + (isEnd && !isFull ? -side * 0.12 : 0) + index * height * 0.42;
    castShadow(easel, x, ground.y, height * 0.22);
    relief(easel, { air: isFull ? 0.4 : 0.12, rim: 0.85 }, (layer) =>
      layer.at(
        x,
        ground.y + (isFull ? 0.04 : 0),
        height * heightOf(look),
        () => drawPerson(layer, look, pose, isFull !== isEnd),
        0,
        side > 0,
      ),
    );
  }
}
