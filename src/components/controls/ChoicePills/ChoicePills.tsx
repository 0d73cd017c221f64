/*
 * Renders a row of toggle buttons whose selection belongs to the parent: a click reports an id,
 * and the pressed pill changes once `chosen` does.
 */
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import './ChoicePills.css';

export interface Choice<Id extends string = string> {
  id: Id;
  label: string;
}

interface ChoicePillsProps<Id extends string> {
  choices: readonly Choice<Id>[];
  /**
   * With undefined, or an id that is not among the choices, no pill is pressed.
   */
  chosen: Id | undefined;
  /**
   * Also called for the pill that is already chosen.
   */
  onChoose: (id: Id) => void;
  className?: string;
}

/** Pill-shaped buttons, one of which is selected. */
export function ChoicePills<Id extends string>({
  choices,
  chosen,
  onChoose,
  className = '',
}: ChoicePillsProps<Id>) {
  return (
    <div {...mouseScroll} className={`choice-pills ${className}`.trim()}>
      {choices.map(({ id, label }) => (
        <button
          key={id}
          type="button"
          className="choice-pill"
          aria-pressed={id === chosen}
          onClick={() => onChoose(id)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
