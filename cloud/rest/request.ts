/*
 * Parses the query string into a tree of selections, one for the requested table and one for each
 * embedded table. The select parameter comes first, because it creates the embedded selections
 * that the other parameters may address by a dotted prefix. Those then fill in order, limit,
 * offset or conditions of the selection they belong to. Whether tables and columns exist isn't
 * checked here.
 */
import { type Condition, parseCondition } from './conditions';
import { insideBrackets, splitList } from './lists';
import { badRequest } from './restError';

/**
 * What a request selects from a table: fields, conditions, order and range. Embedded tables have their own
 * selection.
 */
export interface Selection {
  fields: Field[];
  conditions: Condition[];
  order: Order[];
  limit: number | null;
  offset: number;
}

/**
 * The name is the alias if there is one, else the column or table itself. A hint tells which
 * foreign key to follow, by its column or constraint, when several lead to the target.
 */
export type Field =
  | { kind: 'all' }
  | { kind: 'column'; column: string; name: string }
  | {
      kind: 'embed';
      target: string;
      hint: string | null;
      inner: boolean;
      name: string;
      selection: Selection;
    };

export interface Order {
  column: string;
  descending: boolean;
  /**
   * Null if the request doesn't say, which is different from asking for nulls last.
   */
  nullsFirst: boolean | null;
}

/** Each level multiplies the number of rows. */
const MAX_EMBED_DEPTH = 2;

/**
 * Parameters that would otherwise be read as conditions on columns of these names.
 */
const notConditions = new Set(['select', 'columns', 'on_conflict', 'apikey']);

export function parseSelection(query: URLSearchParams): Selection {
  const selection = selectionOf(query.get('select') || '*');
  // "a(b(id))" has depth 2 and passes; one more level is refused.
  if (embedDepth(selection) > MAX_EMBED_DEPTH)
    throw badRequest(`Tables are embedded more than ${MAX_EMBED_DEPTH} levels deep`);
  // Repeated conditions add up, so "pages=gt.80&pages=lte.300" keeps both. A repeated order, limit
  // or offset replaces the earlier one.
  for (const [key, text] of query) {
    if (notConditions.has(key)) continue;
    const [owner, name] = ownerOf(selection, key);
    if (name === 'order') owner.order = splitList(text).map(orderOf);
    else if (name === 'limit') owner.limit = countOf(text);
    else if (name === 'offset') owner.offset = countOf(text);
    else owner.conditions.push(parseCondition(name, text));
  }
  return selection;
}

/**
 * Relies on selectionOf refusing empty lists, since Math.max() without arguments is -Infinity.
 */
const embedDepth = ({ fields }: Selection): number =>
  Math.max(...fields.map((field) => (field.kind === 'embed' ? 1 + embedDepth(field.selection) : 0)));

function selectionOf(list: string): Selection {
  const fields = splitList(list).map(fieldOf);
  if (!fields.length) throw badRequest('An embedded table needs fields');
  return { fields, conditions: [], order: [], limit: null, offset: 0 };
}

/** Parses "name", "alias:name", "alias:table!hint!inner(…)" or "*". */
function fieldOf(text: string): Field {
  if (text === '*') return { kind: 'all' };
  // "lent:shelves!books_lent_to_fkey(id)" gives the alias "lent", the source "shelves", the
  // modifiers "!books_lent_to_fkey" and the list "(id)".
  const [, alias, source = '', modifiers = '', list] =
    /^(?:([^:("!]+):)?([^:("!]+)((?:![^!(]+)*)(\(.*\))?$/s.exec(text) ?? [];
  // Modifiers only make sense on an embedded table, which needs its list of fields.
  if (!source || (modifiers && !list)) throw badRequest(`Can't read the field "${text}"`);
  const name = alias ?? source;
  if (!list) return { kind: 'column', column: source, name };
  // The text starts with "!", so the first piece is empty and dropped. The first word that isn't a
  // join type is the hint.
  const words = modifiers.split('!').slice(1);
  return {
    kind: 'embed',
    target: source,
    hint: words.find((word) => word !== 'inner' && word !== 'left') ?? null,
    inner: words.includes('inner'),
    name,
    selection: selectionOf(insideBrackets(list)),
  };
}

/** "posts.author.name" refers to the field `name` of the table embedded as `author` in `posts`. */
function ownerOf(selection: Selection, key: string): [Selection, string] {
  const dot = key.indexOf('.');
  const first = key.slice(0, dot);
  // "not.or" has a dot but names a group, not an embedded table.
  if (dot < 0 || (first === 'not' && /^not\.(and|or)$/.test(key))) return [selection, key];
  // Compares with the alias if there is one, so "shelf:shelves(name)" is addressed as "shelf".
  const embedded = selection.fields.find((field) => field.kind === 'embed' && field.name === first);
  if (embedded?.kind !== 'embed') throw badRequest(`"${first}" is not an embedded table of this request`);
  return ownerOf(embedded.selection, key.slice(dot + 1));
}

function orderOf(text: string): Order {
  // Without a direction the order is ascending.
  const [, column, direction, nulls] = /^([^.]+)(?:\.(asc|desc))?(?:\.nulls(first|last))?$/.exec(text) ?? [];
  if (!column) throw badRequest(`Can't read the order "${text}"`);
  return { column, descending: direction === 'desc', nullsFirst: nulls ? nulls === 'first' : null };
}

function countOf(text: string): number {
  // Nine digits at most, without sign or fraction, so the number stays within a 32-bit integer.
  if (!/^\d{1,9}$/.test(text)) throw badRequest(`"${text}" is not a number of rows`);
  return Number(text);
}
