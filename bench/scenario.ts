import { readdir, readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import type { CloudWorld, TestAccount } from '../cloud/controls/client';

/** A figure that only one scenario has. It is printed under the scenario's row. */
export interface Figure {
  name: string;
  /** A count or a measured value; or whether something holds that must. */
  value: number | boolean;
  unit?: string;
  /** The highest value allowed. */
  budget?: number;
}

export type ReportFigure = (figure: Figure) => void;

/** One row of the table. A file in `scenarios/` exports one as its default. */
export interface Scenario {
  /** The page's path, or a function that creates the data to show and returns the path. */
  path: string | ((world: CloudWorld, account: TestAccount) => Promise<string>);
  /** Routes without parameters that need no row of their own beside this one. A `path` string is among them. */
  covers?: string[];
  /** A CSS selector for the content. By default: any new text, with no loading indicator in view. */
  content?: string;
  /** Scrolling, typing or dragging, timed for its longest task. By default: scrolling down and up. */
  interact?(page: Page, report: ReportFigure): Promise<void>;
  /** Starts what moves, such as playback, before script time per frame is sampled. */
  animate?(page: Page, report: ReportFigure): Promise<void>;
  /** The page's own compressed script may weigh this much, in place of the general budget. */
  scriptBudgetKb?: number;
}

const ROUTE_TABLE = new URL('../src/app/routes.tsx', import.meta.url);
const SCENARIOS = new URL('scenarios/', import.meta.url);

/** Paths without parameters that show a page of their own to a signed-in user. */
async function plainPaths(): Promise<string[]> {
  // Read as text: importing the table would need a browser.
  const rows = (await readFile(ROUTE_TABLE, 'utf8')).matchAll(/path: '([^':]+)',\s+page: (\w+)/g);
  return [...rows]
    .filter(([, , page]) => page !== 'SplashScreen' && page !== 'AuthPage')
    .map(([, path]) => path!);
}

/** Every scenario file by its name, and every plain page that none of them covers by its path. */
export async function findScenarios(): Promise<[name: string, Scenario][]> {
  const files = (await readdir(SCENARIOS)).filter((file) => file.endsWith('.ts')).sort();
  const written = await Promise.all(
    files.map(async (file): Promise<[string, Scenario]> => {
      const module = await import(new URL(file, SCENARIOS).href);
      return [file.replace(/\.ts$/, ''), module.default];
    }),
  );
  const covered = new Set(written.flatMap(([, { path, covers = [] }]) => [path, ...covers]));
  const plain = (await plainPaths()).filter((path) => !covered.has(path));
  return [...plain.map((path): [string, Scenario] => [path, { path }]), ...written];
}
