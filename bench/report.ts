/*
 * Turns measurements into console text: a table with one row per scenario, a comparison of first
 * paints and a table of memory by round. Numbers with a budget go through `figure`, which marks an
 * excess with an exclamation mark but stops nothing. Call `startReport` before the rows exist,
 * since it prints the header and fixes the column widths that `addResult` and `addFailure` then
 * share.
 */
import { type Measurement, ROUNDS } from './measure';
import { CPU_SLOWDOWN } from './phone';
import { BASELINE_ROUND, type RoundMemory } from './rounds';
import type { Figure } from './scenario';
import type { ScriptWeight } from './site';

export interface Result extends Measurement {
  weight: ScriptWeight;
  scriptBudgetKb?: number;
}

const BUDGETS = {
  scriptKb: 80,
  repeatVisitMs: 200,
  taskMs: 100,
  frameMs: 16,
  growthPercent: 10,
  startRatio: 1.15,
};
const CELL_WIDTH = 10;

/**
 * Compares before rounding, and only a value above the budget is marked: 80 against 80 gives "80",
 * but 80.4 gives "!80".
 */
const figure = (value: number, budget = Infinity, digits = 0) =>
  `${value > budget ? '!' : ''}${value.toFixed(digits)}`;
const library = (kilobytes: number) => (kilobytes ? figure(kilobytes) : '-');
/**
 * The sign comes from the unrounded value, so 0.3 prints as "+0" and -0.4 as "0".
 */
const growth = (value: number) => `${value > 0 ? '+' : ''}${Math.round(value)}`;

function describeFigure({ name, value, unit, budget }: Figure): string {
  if (typeof value === 'boolean') return `${name}: ${value ? 'yes' : '!no'}`;
  // One decimal only for fractions below 100: 12.34 prints as "12.3", 123.4 as "123".
  const digits = Number.isInteger(value) || value >= 100 ? 0 : 1;
  // The budget is tested against undefined, so that a budget of 0 is still printed.
  const parts = [figure(value, budget, digits), unit, budget !== undefined && `(budget ${budget})`];
  return `${name}: ${parts.filter(Boolean).join(' ')}`;
}

/**
 * Titles and cells stay aligned because header and rows both map over this array. A longest task
 * of 0 means that the probe saw none, hence "<50"; a null frame time means too few frames.
 */
const columns: [title: string, cell: (result: Result) => string][] = [
  ['own KB', ({ weight, scriptBudgetKb = BUDGETS.scriptKb }) => figure(weight.own, scriptBudgetKb)],
  ['three KB', ({ weight }) => library(weight.three)],
  ['wave KB', ({ weight }) => library(weight.waveform)],
  ['first ms', ({ firstVisitMs }) => figure(firstVisitMs)],
  ['repeat ms', ({ repeatVisitMs }) => figure(repeatVisitMs, BUDGETS.repeatVisitMs)],
  ['task ms', ({ longestTaskMs }) => (longestTaskMs ? figure(longestTaskMs, BUDGETS.taskMs) : '<50')],
  ['frame ms', ({ scriptPerFrameMs: ms }) => (ms === null ? '-' : figure(ms, BUDGETS.frameMs, 1))],
  ['heap KB', ({ heapKb }) => figure(heapKb)],
  ['Δheap KB', ({ heapGrowthKb }) => growth(heapGrowthKb)],
  ['Δnodes', ({ nodeGrowth }) => growth(nodeGrowth)],
  ['Δlisten.', ({ listenerGrowth }) => growth(listenerGrowth)],
];

/** Prints the table row by row, as the results arrive. */
export function startReport(names: string[], startWeight: ScriptWeight) {
  // Every name passed in later should be in `names`: a longer one would push its row's cells to
  // the right.
  const nameWidth = Math.max(...names.map((name) => name.length)) + 1;
  const print = (name: string, cells: string[]) =>
    console.info(name.padEnd(nameWidth) + cells.map((cell) => cell.padStart(CELL_WIDTH)).join(''));

  const startKb = startWeight.own + startWeight.three + startWeight.waveform;
  console.info(`Script at the start, with what it prefetches: ${figure(startKb)} KB compressed`);
  console.info(`${CPU_SLOWDOWN}x CPU slow-down. Δ: growth over ${ROUNDS} visits. !: over budget.\n`);
  print(
    '',
    columns.map(([title]) => title),
  );

  return {
    addResult(name: string, result: Result) {
      print(
        name,
        columns.map(([, cell]) => cell(result)),
      );
      for (const extra of result.figures) console.info(`  ${describeFigure(extra)}`);
    },
    // The reason takes the place of all cells; `padStart` never cuts, so it prints in full.
    addFailure: (name: string, reason: string) => print(name, [`  FAILED: ${reason}`]),
  };
}

/** The time to first paint, compared with that of an empty page with the same libraries. */
export function reportStart({ appMs, emptyMs }: { appMs: number; emptyMs: number }): void {
  // A ratio of 1.154 prints as "!1.15": over the budget, though it looks equal to it.
  const ratio = figure(appMs / emptyMs, BUDGETS.startRatio, 2);
  console.info(
    `\nFirst paint: ${figure(appMs)} ms, empty page ${figure(emptyMs)} ms, ratio ${ratio} (budget ${BUDGETS.startRatio})`,
  );
}

export async function reportRounds(rounds: AsyncIterable<RoundMemory>): Promise<void> {
  const keys = ['heapKb', 'codeKb', 'dataKb', 'nodes', 'listeners'] as const;
  const print = (...cells: string[]) => console.info(cells.map((cell) => cell.padStart(CELL_WIDTH)).join(''));

  console.info('\nRounds through all pages of an account with content, at full speed.\n');
  print('round', 'heap KB', 'code KB', 'data KB', 'nodes', 'listeners');
  const history: RoundMemory[] = [];
  // Asking for the next item is what runs the next round, so each row appears as soon as its round
  // ends.
  for await (const memory of rounds) {
    history.push(memory);
    print(
      String(history.length),
      ...keys.map((key) => (memory[key] === undefined ? '-' : figure(memory[key]))),
    );
  }
  // Rounds count from 1 and the array from 0, hence the subtraction. A heap of 1000 KB in the
  // baseline round and 1080 KB in the last gives 8. Both rounds must carry `codeKb` and `dataKb`,
  // or their growth becomes NaN.
  const growthPercent = (key: keyof RoundMemory) =>
    (history.at(-1)![key]! / history[BASELINE_ROUND - 1]![key]! - 1) * 100;
  print('growth %', ...keys.map((key) => figure(growthPercent(key), BUDGETS.growthPercent, 1)));
}
