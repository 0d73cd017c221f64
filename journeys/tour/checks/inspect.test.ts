/*
 * Feeds small pages with one known flaw, or none, through `inspect` and expects exactly that flaw
 * back. The cases run twice, directly in the page and inside an iframe, to show that the checks
 * also reach into frames. They share one page and one traffic recorder, which works because
 * `inspect` takes the recorded failures out each time.
 */
import { expect, it } from 'vitest';
import { openPhone } from '../../phone';
import { inspect } from './inspect';
import { watchTraffic } from './traffic';

const HEAD = '<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">';
/**
 * A single line is also the last line, so only `text-align-last` stretches its words across the
 * full 500px and past the window's edge.
 */
const WIDE = 'width: 500px; text-align: justify; text-align-last: justify';

const PLAYER = '<div class="gmp-bar" style="position: fixed; inset: auto 0 0; height: 60px"></div>';
/**
 * The rule makes the page scroll. With 90px of room the last row can rise above the 60px player;
 * with 0px it stays beneath.
 */
const tall = (room: number) => `<hr style="height: 200vh"><p style="padding-bottom: ${room}px">last row</p>`;

const cases: [html: string, flaw: string | null][] = [
  ['<button>Save</button><input aria-label="Title"><p hidden>undefined</p>', null],
  [`<div style="overflow-x: auto"><p style="${WIDE}">a strip of chips</p></div>`, null],
  ['<script>throw new Error("boom")</script>', 'uncaught error: boom'],
  ['<script>console.error("crashed")</script>', 'logged error: crashed'],
  ['<script>fetch("/").then(() => fetch("/api/nothing"))</script>', 'failed call: GET /api/nothing 404'],
  ['<script>fetch("/api/cut").catch(() => {})</script>', 'failed call: GET /api/cut net::'],
  ['<p>Hello, undefined</p>', 'raw text: Hello, undefined'],
  ['<p>3 of {{total}}</p>', 'raw text: 3 of {{total}}'],
  ['<input placeholder="no_such_key">', 'raw text: no_such_key'],
  ['<p>calibrating</p>', 'raw text: calibrating'],
  [`<hr style="${WIDE}">`, 'wider than the window: html'],
  [`<main style="height: 90vh; overflow: auto"><hr style="${WIDE}"></main>`, 'wider than the window: main'],
  [
    `<main style="height: 90vh; overflow: hidden"><p style="${WIDE}">cut off</p></main>`,
    'wider than the window: p',
  ],
  [PLAYER + tall(90), null],
  [PLAYER + tall(0), 'under the player: p "last row"'],
  ['<button class="close">×</button>', 'control without a name: <button class="close">'],
  ['<input type="range">', 'control without a name: <input type="range">'],
];

/**
 * Double quotes are escaped because they would end the `srcdoc` attribute.
 */
const framed = (html: string): string =>
  `<iframe title="Frame" style="height: 90vh" srcdoc="${(HEAD + html).replaceAll('"', '&quot;')}"></iframe>`;

it.for([
  ['page', (html: string) => html],
  ['frame', framed],
] as const)('finds each kind of flaw in a %s, and none in a sound one', async ([, wrap]) => {
  const { page, open, world } = await openPhone();
  await world.addFault({ path: '/api/cut', cut: true });
  await page.route('**/favicon.ico', (route) => route.fulfill());
  const traffic = watchTraffic(page);

  for (const [html, flaw] of cases) {
    // Playwright tries the newest matching route first, so each case replaces the one before.
    await page.route('**/case', (route) =>
      route.fulfill({ contentType: 'text/html', body: HEAD + wrap(html) }),
    );
    await open('/case');
    expect.soft(await inspect(page, traffic), html).toEqual(flaw ? [expect.stringContaining(flaw)] : []);
  }
});
