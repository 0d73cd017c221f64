/*
 * Checks `joinCharts` on short texts that stand for whole lists. The letter becomes a chart's id
 * and the full entry its name, so "A1" and "A2" are one chart with different fingerprints. Each
 * case is joined twice, without a winner and with the other side winning.
 */
import { expect, it } from 'vitest';
import { normalizeChartColors } from './chart';
import { joinCharts, versionsOf } from './joinCharts';

/** "A1 B2" are the charts A and B in their first and second state. */
const list = (text: string) =>
  normalizeChartColors(
    text.split(' ').flatMap((entry) => (entry ? { id: entry[0], name: entry, colorIdx: 0 } : [])),
  ).charts;

// `other` is the result if the other side wins, and `asks` names the conflicts. By default both
// winners give the same list and nothing is asked.
it.each([
  { what: 'an addition on each side', base: 'A1', here: 'A1 B1', there: 'A1 C1', joined: 'A1 B1 C1' },
  { what: 'lists that were never synced', base: '', here: 'B1', there: 'C1', joined: 'B1 C1' },
  { what: 'a change on each side', base: 'A1 B1', here: 'A2 B1', there: 'A1 B2', joined: 'A2 B2' },
  { what: 'a deletion on each side', base: 'A1 B1 C1', here: 'B1 C1', there: 'A1 B1', joined: 'B1' },
  { what: 'the same change on both sides', base: 'A1', here: 'A2', there: 'A2', joined: 'A2' },
  { what: 'a new order here', base: 'A1 B1', here: 'B1 A1', there: 'A1 B1 C1', joined: 'B1 A1 C1' },
  { what: 'a new order there', base: 'A1 B1', here: 'A2 B1', there: 'B1 A1', joined: 'B1 A2' },
  {
    what: 'an edit after a save that arrived',
    base: 'A1',
    sent: 'A2',
    here: 'A3',
    there: 'A2',
    joined: 'A3',
  },
  { what: 'an addition whose save was lost', base: '', sent: 'A1', here: 'A1', there: 'B1', joined: 'A1 B1' },
  { what: 'two changes', base: 'A1 B1', here: 'A2 B1', there: 'A3', joined: 'A2', other: 'A3', asks: 'A2' },
  { what: 'a change and a deletion', base: 'A1', here: 'A2', there: '', joined: 'A2', other: '', asks: 'A2' },
  { what: 'a deletion and a change', base: 'A1', here: '', there: 'A2', joined: '', other: 'A2', asks: 'A2' },
])('joins $what', ({ base, sent, here, there, joined, other = joined, asks = '' }) => {
  // Oldest list first. Without `sent` only the base remains, while an empty base still counts as a
  // known list without charts.
  const known = [base, sent ?? []].flat().map((text) => versionsOf(list(text)));
  const names = (winner?: 'other') => {
    const { charts, conflicts } = joinCharts(list(here), list(there), known, winner);
    return [charts, conflicts].map((found) => found.map(({ name }) => name).join(' '));
  };
  expect(names()).toEqual([joined, asks]);
  // Choosing a winner changes the charts but not the reported conflicts.
  expect(names('other')).toEqual([other, asks]);
});
