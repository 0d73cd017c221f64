import { useEffect, useState } from 'react';
import { clamp } from '@/lib/numbers';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { useWorkspace, useWorkspaceState } from '../../store/useWorkspace';
import { cardInputs, cardViewOf } from './cardView';

interface ShownPage {
  index: number;
  /** The direction in which the user turned to this page, if any. */
  direction?: 'previous' | 'next';
}

/** A card's view, and the state of its version carousel. */
export function useCardView(storyboard: MvStoryboard) {
  const workspace = useWorkspace();
  const [page, setPage] = useState<ShownPage>({ index: 0 });
  useWorkspaceState((state) => cardInputs(state, storyboard));
  const view = cardViewOf(workspace.get(), storyboard, page.index);

  const { unsavedIndex } = view;
  useEffect(() => {
    if (unsavedIndex >= 0) setPage({ index: unsavedIndex });
  }, [unsavedIndex]);

  function turn(step: -1 | 1): void {
    const index = clamp(view.index + step, 0, view.pages.length - 1);
    if (view.canTurn && index !== view.index) setPage({ index, direction: step < 0 ? 'previous' : 'next' });
  }

  return { view, direction: page.direction, turn };
}
