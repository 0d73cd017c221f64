import { listenerList } from '@/lib/async/listeners';
import { fingerprint } from '@/lib/crypto/fingerprint';
import { reportStorageFull } from '@/lib/storage/storageFull';
import { asText } from '@/lib/values';
import { localWorkRecord } from '@/services/account/model/localWorkStorage';
import { type ChartPoint, getChartRange, type LifeChart, normalizeChartColors, PALETTE } from './chart';
import { type ChartTexts, mergedChart, plainChart, reordered, toggled } from './chartList';
import type { ChartView } from './view';

export const UNDO_MAX = 10;
export const MIN_MERGED = 2;

const storedList = (key: string) =>
  localWorkRecord<unknown[]>(key, (value) => (Array.isArray(value) ? value : null));

/** The app's page and the standalone page share both records. */
export const storedCharts = storedList('life_sim_data_v4');
/** When the user last edited that list, as ISO 8601. */
export const chartsSavedAt = localWorkRecord<string>('life_sim_saved_at_v1', asText);
const storedUndo = storedList('life_sim_undo_v1');

export interface ChartState {
  charts: LifeChart[];
  /** Whether the device has stored them. Full storage refuses them. */
  isKept: boolean;
  /** Whole lists, oldest first. */
  undoStack: unknown[][];
  viewStates: ReadonlyMap<string, ChartView>;
  collapsedCharts: string[];
  activeNodeCharts: string[];
}

export const getView = ({ viewStates }: ChartState, chart: LifeChart): ChartView =>
  viewStates.get(chart.id) ?? getChartRange(chart);

/** The chart list with its undo history, kept on the device at every edit. */
export function createChartStore() {
  let state: ChartState = {
    charts: [],
    isKept: true,
    undoStack: [],
    viewStates: new Map(),
    collapsedCharts: [],
    activeNodeCharts: [],
  };
  let colorSeed = 0;
  const { subscribe, notify } = listenerList();

  function set(patch: Partial<ChartState>): void {
    state = { ...state, ...patch };
    notify();
  }

  function keep(charts: LifeChart[], undoStack: unknown[][]): void {
    const isKept = storedCharts.write(charts);
    if (!isKept) reportStorageFull();
    // An older history would undo more than the last step.
    if (undoStack !== state.undoStack && !storedUndo.write(undoStack)) storedUndo.remove();
    set({ charts, isKept, undoStack });
  }

  function save(charts: LifeChart[], undoStack = state.undoStack): void {
    keep(charts, undoStack);
    chartsSavedAt.write(new Date().toISOString());
  }

  function normalize(stored: unknown[]): LifeChart[] {
    const normalized = normalizeChartColors(stored);
    colorSeed = normalized.nextColor;
    return normalized.charts;
  }

  // Lists are never changed in place, so the old one serves as the snapshot.
  const saveUndoable = (charts: LifeChart[]) =>
    save(charts, [...state.undoStack, state.charts].slice(-UNDO_MAX));
  const takeColor = () => colorSeed++ % PALETTE.length;
  /** Another device may have deleted the chart while its dialog was open: then the edit restores it. */
  const withPoints = (chart: LifeChart, points: ChartPoint[]) =>
    state.charts.some(({ id }) => id === chart.id)
      ? edited(chart.id, () => ({ points }))
      : [...state.charts, { ...chart, points }];
  const edited = (id: string, edit: (chart: LifeChart) => Partial<LifeChart>) =>
    state.charts.map((chart) => (chart.id === id ? { ...chart, ...edit(chart) } : chart));

  return {
    getState: () => state,
    subscribe,

    /** Takes over a stored list without writing it back. */
    load(stored: unknown[]): void {
      const undoStack = storedUndo.read()?.filter(Array.isArray).slice(-UNDO_MAX) ?? state.undoStack;
      set({ charts: normalize(stored), undoStack });
    },

    saveLocally: () => keep(state.charts, state.undoStack),

    /** Takes over a list with changes from elsewhere, and adds them to the undo history: undoing must not remove them. */
    rebase(joined: LifeChart[], join: (snapshot: LifeChart[]) => LifeChart[]): void {
      const charts = normalize(joined);
      const lists = [...state.undoStack.map((stored) => join(normalizeChartColors(stored).charts)), charts];
      const isStep = (list: LifeChart[], index: number) =>
        index < lists.length - 1 && fingerprint(list) !== fingerprint(lists[index + 1]);
      keep(charts, lists.filter(isStep));
    },

    create(texts: ChartTexts, defaultName: (position: number) => string): void {
      saveUndoable([...state.charts, plainChart(texts, defaultName(state.charts.length + 1), takeColor())]);
    },

    merge(ids: string[]): void {
      if (ids.length >= MIN_MERGED)
        saveUndoable([...state.charts, mergedChart(ids, state.charts, takeColor())]);
    },

    addPoint(chart: LifeChart, point: ChartPoint): void {
      saveUndoable(withPoints(chart, [...chart.points, point]));
    },

    replacePoints(chart: LifeChart, points: ChartPoint[]): void {
      saveUndoable(withPoints(chart, points));
    },

    rename(id: string, text: string): void {
      save(edited(id, ({ name }) => ({ name: text.trim() || name })));
    },

    remove(id: string): void {
      saveUndoable(state.charts.filter((chart) => chart.id !== id));
      set({ viewStates: new Map([...state.viewStates].filter(([chartId]) => chartId !== id)) });
    },

    reorder(draggedId: string, targetId: string): void {
      const charts = reordered(state.charts, draggedId, targetId);
      if (charts) saveUndoable(charts);
    },

    undo(): void {
      const snapshot = state.undoStack.at(-1);
      if (snapshot) save(normalize(snapshot), state.undoStack.slice(0, -1));
    },

    setView: (id: string, view: ChartView) => set({ viewStates: new Map(state.viewStates).set(id, view) }),
    toggleCollapse: (id: string) => set({ collapsedCharts: toggled(state.collapsedCharts, id) }),
    toggleMarkers: (id: string) => set({ activeNodeCharts: toggled(state.activeNodeCharts, id) }),
  };
}

export type ChartStore = ReturnType<typeof createChartStore>;
