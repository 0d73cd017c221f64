import { type ReactNode, useState } from 'react';
import { ConflictDialog } from './ConflictDialog';

export interface CheckedEdit {
  isChangedElsewhere: boolean;
  /** Names it in the question, if the form has several. */
  label?: string;
  forget: () => void;
}

/**
 * For a form with edits of saved texts. Returns a function that saves them, but asks first if one would replace what was
 * saved elsewhere meanwhile, and the dialog to render.
 */
export function useConflictQuestion(edits: CheckedEdit[], save: () => unknown): [() => void, ReactNode] {
  const [isAsking, setAsking] = useState(false);
  const conflicts = edits.filter(({ isChangedElsewhere }) => isChangedElsewhere);
  const question = isAsking && (
    <ConflictDialog
      differences={conflicts.flatMap(({ label }) => label ?? [])}
      onKeepLocal={() => {
        setAsking(false);
        save();
      }}
      onTakeOther={() => {
        setAsking(false);
        for (const { forget } of conflicts) forget();
      }}
    />
  );
  return [() => (conflicts.length > 0 ? setAsking(true) : save()), question];
}
