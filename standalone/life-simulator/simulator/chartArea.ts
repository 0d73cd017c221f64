import { createElement } from '@/lib/dom/createElement';
import { onPageLeave } from '@/lib/dom/wakeEvents';
import { createIcon } from '../shared/controls';
import { createCard } from './card';
import type { Editor } from './dialogs';

/** The cards, or the empty state. They are rebuilt only when charts are added, removed or reordered. */
export function createChartArea(editor: Editor) {
  const emptyState = createElement(
    'div',
    'life-empty',
    createIcon('logo'),
    createElement('h2', '', '还没有图表'),
    createElement('p', '', '点击「新建图表」开始你的人生模拟'),
  );
  const element = createElement('div', 'life-charts', emptyState);
  let cards: ReturnType<typeof createCard>[] = [];

  function update(): void {
    const { charts } = editor.store.getState();
    const { scrollTop } = element;
    const hasSameCards =
      cards.length === charts.length && cards.every(({ id }, index) => id === charts[index]?.id);
    if (!hasSameCards) {
      for (const card of cards) card.dispose();
      cards = charts.map((chart) => createCard(editor, chart));
      element.replaceChildren(...(cards.length ? cards.map((card) => card.element) : [emptyState]));
    }
    for (const [index, chart] of charts.entries()) cards[index]?.update(chart);
    // New cards are less tall until they are drawn, which may have changed the scroll position.
    if (!hasSameCards) element.scrollTop = scrollTop;
  }

  // A name is saved when its field loses the focus.
  onPageLeave(() => element.querySelector<HTMLElement>(':focus')?.blur());

  return {
    element,
    update,
    scrollToEnd: () => element.scrollTo({ top: element.scrollHeight, behavior: 'smooth' }),
  };
}
