import { createElement } from '@/lib/dom/createElement';
import type { Texts } from '../shared/texts';
import { countUnanswered, type RunState } from './testRun';

export function createProgressBar() {
  const count = createElement('span', '');
  const percentage = createElement('span', 'progress-percent');
  const fill = createElement('div', 'progress-fill');
  return {
    element: createElement(
      'div',
      'progress',
      count,
      percentage,
      createElement('div', 'progress-track', fill),
    ),
    render(state: RunState, t: Texts): void {
      const total = state.questions.length;
      const answered = total - countUnanswered(state);
      const percent = `${Math.round((answered / total) * 100)}%`;
      count.textContent = answered === 0 ? t['q.notStarted'] : `${answered} / ${total}`;
      percentage.textContent = percent;
      fill.style.width = percent;
    },
  };
}
