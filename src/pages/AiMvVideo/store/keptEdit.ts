import { asRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { keptStates } from '@/state/keptState';
import { pick } from './draftCells';
import { INITIAL_STATE, type WorkspaceState } from './state';
import type { Changes, WorkspaceRule } from './workspace';

interface EditOptions<Item> {
  name: string;
  /** The edited copy, and the cells that hold it. */
  editOf(state: WorkspaceState): { edited: Item | null; cells: Changes };
  withEdited(edited: Item): Changes;
  itemsOf(state: Pick<WorkspaceState, 'generatedScripts' | 'storyboards'>): Item[];
  hasChanged(edited: Item, original: Item): boolean;
}

/** The fields in which the edit differs from every one of the copies. */
const changedKeys = <Item extends object>(edited: Item, ...copies: Item[]) =>
  (Object.keys(edited) as (keyof Item)[]).filter((key) =>
    copies.every((copy) => JSON.stringify(copy[key]) !== JSON.stringify(edited[key])),
  );

/** The edit on top of the newer record: what the user hasn't changed follows that. */
const rebased = <Item extends object>(edited: Item, former: Item, newer: Item): Item => ({
  ...newer,
  ...pick(edited, changedKeys(edited, former)),
});

/**
 * An edit in a dialog becomes part of the draft only when it is confirmed. Until then it is kept on the
 * device.
 */
export function keptEdit<Item extends { id: string }>(options: EditOptions<Item>) {
  const { editOf, withEdited, itemsOf, hasChanged } = options;
  const store = () => keptStates(accountScopeId());
  const placeOf = ({ project }: WorkspaceState, itemId?: string) =>
    `mv-${options.name}:${project?.id}:${itemId}`;

  /** What an earlier visit, or this one, has typed over `original`. */
  function keptOf(state: WorkspaceState, itemId: string) {
    const { original, cells } = asRecord(store().getState()[placeOf(state, itemId)]);
    return asRecord(original).id === itemId ? { original: original as Item, cells: cells as Changes } : null;
  }

  /** The item with the texts that the user has seen and typed over, though another device may have changed these. */
  function originalOf(state: WorkspaceState, edited: Item): Item | undefined {
    const item = itemsOf(state).find(({ id }) => id === edited.id);
    const kept = keptOf(state, edited.id);
    return item && kept
      ? { ...item, ...pick(kept.original, changedKeys(edited, item, kept.original)) }
      : item;
  }

  /** The edit after another device has changed the item; null if it hasn't. */
  function afterNewerRecord(edited: Item, state: WorkspaceState, before: WorkspaceState): Item | null {
    if (!state.project || !before.project || state.project === before.project) return null;
    const [newer, former] = [state.project, before.project].map((project) =>
      itemsOf(resolveProjectWorkflowDraft(project)).find(({ id }) => id === edited.id),
    );
    return newer && former && hasChanged(former, newer) ? rebased(edited, former, newer) : null;
  }

  const keep: WorkspaceRule = (workspace) =>
    workspace.store.subscribe((state, before) => {
      const { edited, cells } = editOf(state);
      const newer = edited && afterNewerRecord(edited, state, before);
      if (newer) return workspace.set(withEdited(newer));
      const { edited: former } = editOf(before);
      const isSameOpening = state.hydrations === before.hydrations;
      // Leaving a project closes its dialogs, but must not discard their texts. An edit that stays open while the
      // project is read again belongs to the newer record.
      if (!state.project || (isSameOpening ? edited === former : !edited)) return;
      const original = edited && originalOf(state, edited);
      const isTyped = edited && original && hasChanged(edited, original);
      store().setState({
        [placeOf(state, (edited ?? former)?.id)]: isTyped ? { original, cells } : undefined,
      });
    });

  /** The cells of an edit that an earlier visit left open, with what has changed elsewhere since. */
  function keptCells(state: WorkspaceState, item: Item): Changes {
    const kept = keptOf(state, item.id);
    const edited = kept && editOf({ ...INITIAL_STATE, ...kept.cells }).edited;
    if (!edited) return {};
    const newest = rebased(edited, kept.original, item);
    if (hasChanged(newest, item)) return hasChanged(kept.original, item) ? withEdited(newest) : kept.cells;
    // It was saved, but the answer didn't arrive.
    store().setState({ [placeOf(state, item.id)]: undefined });
    return {};
  }

  return { keep, keptCells, originalOf };
}
