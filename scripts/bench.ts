import { launchBrowser } from '../bench/browser';
import { measurePage } from '../bench/measure';
import { openPhone } from '../bench/phone';
import { reportRounds, reportStart, startReport } from '../bench/report';
import { memoryByRound } from '../bench/rounds';
import { findScenarios } from '../bench/scenario';
import { buildSite, SITE_DIR } from '../bench/site';
import { buildEmptyPage, measureStart } from '../bench/start';
import { startCloud } from '../cloud/server';

const NO_SLOWDOWN = 1;

const filters = process.argv.slice(2).map((filter) => filter.toLowerCase());
const isChosen = (name: string) =>
  filters.length === 0 || filters.some((filter) => name.toLowerCase().includes(filter));

const scenarios = (await findScenarios()).filter(([name]) => isChosen(name));
if (scenarios.length === 0 && !isChosen('start') && !isChosen('rounds')) {
  console.error(`No page or scenario matches: ${filters.join(', ')}`);
  process.exit(1);
}

const weigh = await buildSite();
if (isChosen('start')) await buildEmptyPage();
const cloud = await startCloud({ controls: true, siteDir: SITE_DIR });
const browser = await launchBrowser();

async function weighStart() {
  const phone = await openPhone(browser, cloud.port, NO_SLOWDOWN);
  await phone.startApp();
  await phone.close();
  return weigh(phone.takeRequests());
}

async function measureScenarios(): Promise<void> {
  const names = scenarios.map(([name]) => name);
  const report = startReport(names, await weighStart());
  for (const [name, scenario] of scenarios) {
    const phone = await openPhone(browser, cloud.port);
    try {
      const measurement = await measurePage(phone, scenario);
      const { scriptBudgetKb } = scenario;
      report.addResult(name, { ...measurement, weight: weigh(measurement.requested), scriptBudgetKb });
    } catch (error) {
      report.addFailure(name, (error as Error).message.split('\n')[0]!);
      process.exitCode = 1;
    }
    await phone.close();
  }
}

try {
  if (isChosen('start')) reportStart(await measureStart(browser, cloud.port));
  if (scenarios.length > 0) await measureScenarios();
  if (isChosen('rounds'))
    await reportRounds(memoryByRound(await openPhone(browser, cloud.port, NO_SLOWDOWN)));
} finally {
  await browser.close();
  await cloud.close();
}
