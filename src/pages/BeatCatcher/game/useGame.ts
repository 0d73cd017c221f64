import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import type { Game } from './game';
import type { GameState } from './state';

export const GameContext = createContext<Game | null>(null);

export const useGame = (): Game => useContext(GameContext)!;

export const useGameValue = <Value>(selector: (state: GameState) => Value): Value =>
  useStore(useGame().store, useShallow(selector));

/** Renders again only when one of the named fields changes. */
export const useGameFields = <Key extends keyof GameState>(...keys: Key[]) =>
  useGameValue((state) => Object.fromEntries(keys.map((key) => [key, state[key]])) as Pick<GameState, Key>);
