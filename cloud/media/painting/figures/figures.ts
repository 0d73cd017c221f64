import { creatures } from './creatures';
import type { Figure } from './figure';
import { anybody, roles } from './people';
import { things } from './things';

/**
 * Everybody and everything that can be drawn, by the names that seeds use. Their order counts where one word names
 * several: "pianist" is first a piano, then a person.
 */
export const figures = { ...roles, ...creatures, ...things, ...anybody };

/** A portrait is no figure in a scene, so it has no row. */
export type FigureName = keyof typeof figures | 'portrait';

export const isFigure = (name: string): name is FigureName =>
  name === 'portrait' || Object.hasOwn(figures, name);

export const rowOf = (name: string): Figure | undefined =>
  isFigure(name) && name !== 'portrait' ? figures[name] : undefined;

export const isCreature = (name: string): boolean => Object.hasOwn(creatures, name);
export const isRole = (name: string): boolean => Object.hasOwn(roles, name);
export const isPerson = (name: string): boolean =>
  name === 'portrait' || isRole(name) || Object.hasOwn(anybody, name);
