/*
 * Keeps the stops in step with the app: the paths in the route table and the HTML files under
 * `standalone` must together equal the routes of the stops.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { newWorld } from '../phone';
import { newcomerContent } from './accounts';
import { appStops, documentStops, signedOutStops } from './stops';

it('has a stop for every route and every standalone document, and for nothing else', async () => {
  // Parsed as text, because importing the route table would need a browser.
  const routes = [...readFileSync('src/app/routes.tsx', 'utf8').matchAll(/\bpath: '([^']+)'/g)];
  const documents = readdirSync('standalone', { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.html'),
  );

  const world = newWorld();
  const content = await newcomerContent(world, await world.createAccount());
  const stops = [...signedOutStops, ...appStops(content), ...documentStops];
  // Sets ignore duplicates, so stops may share a route, as `my` and `my-messages` do.
  expect(new Set(stops.map(({ route }) => route))).toEqual(
    new Set([...routes.map(([, path]) => path), ...documents.map((file) => `/${file}`)]),
  );
});
