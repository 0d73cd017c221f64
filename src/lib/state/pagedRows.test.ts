import { expect, test } from 'vitest';
import { noRows, type PagedRows, withFirstPage, withNextPage } from './pagedRows';

const PAGE_SIZE = 3;
type Row = { id: string };
type Rows = PagedRows<Row>;

const rowsOf = (ids: string): Row[] => [...ids].map((id) => ({ id }));
const idsOf = ({ rows }: Rows) => rows.map(({ id }) => id).join('');
const without = (list: Rows, gone: string) => ({ ...list, rows: list.rows.filter(({ id }) => id !== gone) });

/** Requests the next page of the stored list; its answer arrives when the result is called. */
function request(stored: string, { rows: { length: offset } }: Rows) {
  const page = rowsOf(stored.slice(offset, offset + PAGE_SIZE));
  return (list: Rows) => withNextPage(list, page, PAGE_SIZE, offset);
}
const readOn = (stored: string, list: Rows): Rows =>
  list.hasMore ? readOn(stored, request(stored, list)(list)) : list;
const firstPage = (stored: string, list: Rows = noRows()) =>
  withFirstPage(list, rowsOf(stored.slice(0, PAGE_SIZE)), PAGE_SIZE);

test('no row is skipped when one is deleted before or during a request', () => {
  const list = without(firstPage('abcdefgh'), 'b');
  const answer = request('acdefgh', list);
  expect(idsOf(readOn('adefgh', answer(without(list, 'c'))))).toBe('adefgh');
});

test('a fresh first page keeps the later pages, unless the list has changed too much', () => {
  const all = readOn('abcdefgh', firstPage('abcdefgh'));
  expect(idsOf(firstPage('xabcdefgh', all))).toBe('xabcdefgh');
  expect(idsOf(firstPage('abdefgh', all))).toBe('abdefgh');
  const renewed = firstPage('uvwxabcdefgh', all);
  expect(idsOf(renewed)).toBe('uvw');
  expect(idsOf(readOn('uvwxabcdefgh', renewed))).toBe('uvwxabcdefgh');
  expect(firstPage('a', all)).toMatchObject({ rows: rowsOf('a'), hasMore: false });
});
