/*
 * Renders one node of the journey as a list item: a vinyl with its icon, the text card and, on the
 * step to do next, a button. The state picks the classes and decides whether the button appears,
 * while the parent decides through onEnter whether it can be pressed. Board coordinates become
 * percentages, so the nodes scale with their container.
 */
import type { CSSProperties } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import type { TextKey } from '@/texts/keys';
import { JourneyCard } from './JourneyCard';
import { JourneyIcon } from './JourneyIcon';
import { BOARD_HEIGHT, BOARD_WIDTH, CATEGORY_COLORS, type JourneyNode } from './journeyNodes';
import './JourneyStep.css';

/**
 * The leading space fills index 0, so that index 1 gives ①. The end nodes show no ordinal.
 */
const ORDINALS = ' ①②③④⑤⑥⑦';
const STATE_CLASSES = { locked: 'mj-locked', todo: 'mj-todo', done: 'mj-assembled mj-done' };

/**
 * Taken from the keys of the class table, so a new state can't be added without its classes.
 */
export type StepState = keyof typeof STATE_CLASSES;

interface JourneyStepProps {
  node: JourneyNode;
  index: number;
  state: StepState;
  /** Left out while the button may not act. */
  onEnter?: () => void;
}

export function JourneyStep({ node, index, state, onEnter }: JourneyStepProps) {
  const { t } = useTranslation('musicJourney');
  const { category } = node;
  const isEnd = category === 'start' || category === 'reward';
  // x 210 on a board 420 wide gives 50%. The cast admits the custom property --tint, which
  // CSSProperties doesn't list.
  const style = {
    left: `${(node.x / BOARD_WIDTH) * 100}%`,
    top: `${(node.y / BOARD_HEIGHT) * 100}%`,
    '--tint': CATEGORY_COLORS[category],
  } as CSSProperties;

  // The start has no button even while it is the current step, as there is nothing to enter.
  // Elsewhere a missing onEnter disables the button but keeps it in place.
  return (
    <li
      className={classNames('mj-node', `mj-cat-${category}`, isEnd && `mj-${category}`, STATE_CLASSES[state])}
      style={style}
      aria-current={state === 'todo' ? 'step' : undefined}
    >
      <div className="mj-vinyl" aria-hidden="true">
        <span className="mj-halo" />
        <span className="mj-disc" />
        <span className="mj-label">
          <JourneyIcon name={node.icon} />
        </span>
        {node.goal && <span className="mj-medal">{node.goal}</span>}
        {!isEnd && <span className="mj-ordinal">{ORDINALS[index]}</span>}
      </div>
      <JourneyCard node={node} index={index} />
      {state === 'todo' && category !== 'start' && (
        <button type="button" className="mj-enter" disabled={!onEnter} onClick={onEnter}>
          <span>{t(`card_cta_${index}` as TextKey<'musicJourney'>)}</span>
        </button>
      )}
    </li>
  );
}
