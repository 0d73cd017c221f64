import { watchPinch } from '@/lib/gestures/watchPinch';
import { isPlain } from './chart';
import { type ChartStore, getView } from './chartStore';
import type { PointTexts } from './notation';
import { pointTextsAt } from './plot';
import { scaleView } from './view';

const SINGLE_CLICK_MS = 250;

/** A click toggles the markers, a double click picks a point, a pinch zooms. Returns a cleanup function. */
export function watchCanvasGestures(
  canvas: HTMLCanvasElement,
  store: ChartStore,
  id: string,
  onPickPoint: (texts: PointTexts) => void,
): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  let singleClick: ReturnType<typeof setTimeout> | undefined;

  function currentSubject() {
    const state = store.getState();
    const chart = state.charts.find((each) => each.id === id);
    return chart && { chart, charts: state.charts, view: getView(state, chart) };
  }

  function cancelSingleClick(): void {
    clearTimeout(singleClick);
    singleClick = undefined;
  }

  function onClick(): void {
    if (singleClick) cancelSingleClick();
    else {
      singleClick = setTimeout(() => {
        cancelSingleClick();
        store.toggleMarkers(id);
      }, SINGLE_CLICK_MS);
    }
  }

  function onDoubleClick({ clientX, clientY }: MouseEvent): void {
    cancelSingleClick();
    const subject = currentSubject();
    const { left, top, width } = canvas.getBoundingClientRect();
    const texts = subject && pointTextsAt(subject, width, clientX - left, clientY - top);
    if (texts) onPickPoint(texts);
  }

  const chart = currentSubject()?.chart;
  if (chart && isPlain(chart)) {
    canvas.addEventListener('click', onClick, { signal });
    canvas.addEventListener('dblclick', onDoubleClick, { signal });
  }
  const stopPinch = watchPinch(canvas, () => {
    const start = currentSubject();
    return (scale) => start && store.setView(id, scaleView(start.chart, start.view, scale));
  });

  return () => {
    listening.abort();
    stopPinch();
    cancelSingleClick();
  };
}
