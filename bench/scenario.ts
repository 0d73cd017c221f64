import { readdir, readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import type { CloudWorld, TestAccount } from '../cloud/controls/client';

/** A measurement that only one scenario has. It is printed below the scenario's row. */
export interface Figure {
  name: string;
  /** A count or a measured value, or for a condition whether it is met. */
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
  /**
   * Routes without parameters that this scenario covers, so that they get no row of their own. A `path`
   * string is covered by itself.
   */
  covers?: string[];
  /** A CSS selector for the content. By default: any new text, with no loading indicator in view. */
  content?: string;
  /** Scrolling, typing or dragging, timed for its longest task. By default: scrolling down and up. */
  interact?(page: Page, report: ReportFigure): Promise<void>;
  /** Starts an animation, such as playback, before the script time per frame is sampled. */
  animate?(page: Page, report: ReportFigure): Promise<void>;
  /** The limit for the page's own compressed script, in place of the general budget. */
  scriptBudgetKb?: number;
}

const ROUTE_TABLE = new URL('../src/app/routes.tsx', import.meta.url);
const SCENARIOS = new URL('scenarios/', import.meta.url);

/** The paths without parameters that show a signed-in user a page of their own. */
async function plainPaths(): Promise<string[]> {
  // Parsed as text, because importing the route table would need a browser.
  const rows = (await readFile(ROUTE_TABLE, 'utf8')).matchAll(/path: '([^':]+)',\s+page: (\w+)/g);
  return [...rows]
    .filter(([, , page]) => page !== 'SplashScreen' && page !== 'AuthPage')
    .map(([, path]) => path!);
}

/** Every scenario file by its name, and by its path every page without parameters that no scenario covers. */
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
