/*
 * Translates a parsed selection into the text of a Postgres query and the list of its parameters.
 * Building the text fills state that a Statement keeps: the parameters, the count of aliases and a
 * record of the tables read, so the SQL has to be finished before `values` and `tablesById` are
 * used. `rows` and `field` call each other to nest embedded tables as subqueries, while `where`
 * turns conditions and inner embeds into tests. Column names are looked up in the catalogue before
 * they enter the text, because a name cannot be a parameter.
 */
import { parseJson } from '../json';
import type { Catalogue, ForeignKey, Relation } from './catalogue';
import { type Condition, operators } from './conditions';
import type { Field, Order, Selection } from './request';
import { badRequest, RestError } from './restError';

/** Quotes an identifier, which comes from the catalogue or names a field of the response. */
export function quoted(name: string): string {
  // The database would end the statement at this character.
  if (name.includes('\0')) throw badRequest('A name holds a character that none can have');
  // Doubling a quote keeps it inside the identifier: `a"b` becomes `"a""b"`.
  return `"${name.replaceAll('"', '""')}"`;
}

export const quotedList = (names: string[]) => names.map(quoted).join(', ');

/**
 * Some callers drop the result and rely on the exception alone, which stops an unknown name before
 * it reaches the SQL.
 */
export function columnType(relation: Relation, column: string): string {
  const type = relation.columns.get(column);
  if (type) return type;
  throw new RestError(400, '42703', `column ${relation.name}.${column} does not exist`);
}

type Embed = Extract<Field, { kind: 'embed' }>;

interface Relationship {
  key: ForeignKey;
  /** The foreign key is in this table, so there is at most one row to embed. */
  pointsOut: boolean;
}

/** A long statement blocks all other requests. */
const MAX_TABLES = 20;

/** Turns selections into SQL. Every value becomes a parameter of the statement. */
export class Statement {
  /**
   * The position is the parameter's number, so entries may only be appended: `$2` is the second
   * one.
   */
  readonly values: string[] = [];
  /** The tables that the statement reads, and whether it selects their rows only by id. */
  private readonly tables = new Map<string, boolean>();
  private aliases = 0;

  constructor(private readonly catalogue: Catalogue) {}

  /**
   * As the first parameter, `5` of type `integer` gives `$1::text::integer`. The first cast lets
   * every value be sent as a string, the second converts it. `type` enters the SQL as it stands,
   * so it must never be text from a request.
   */
  value(text: string, type = 'text'): string {
    this.values.push(text);
    return `$${this.values.length}::text::${type}`;
  }

  /** Tables that are read only by id: some rows are visible to users who know their id, but not in lists. */
  get tablesById(): string[] {
    return [...this.tables].flatMap(([name, isById]) => (isById ? name : []));
  }

  /**
   * One read without an id settles it for the whole statement: true followed by false gives false,
   * and a later true cannot change that. A table not seen before counts as true, so its first read
   * decides.
   */
  private note(relation: Relation, isById: boolean): void {
    this.tables.set(relation.name, isById && (this.tables.get(relation.name) ?? true));
  }

  /**
   * Hands out `t0` to `t19`, then throws. An inner embed of selected rows uses up two, one for its
   * output in `field` and one for its test in `presence`.
   */
  alias(): string {
    if (this.aliases === MAX_TABLES) throw badRequest('The request names too many tables');
    return `t${this.aliases++}`;
  }

  /** The selected rows of `source`, under the name `alias`. */
  rows(selection: Selection, relation: Relation, source: string, alias: string, link?: string): string {
    const { order, limit, offset } = selection;
    // With a link the table is an embedded one, which `embedded` has already noted.
    if (!link) this.note(relation, namesId(selection));
    // Parts that do not apply come out as an empty text, 0 or false and are filtered out. `limit`
    // is compared with null so that a limit of 0 survives as `limit 0`.
    return [
      `select ${selection.fields.map((field) => this.field(field, relation, alias)).join(', ')}`,
      `from ${source} as ${alias}`,
      this.where(selection, relation, alias, link),
      order.length && `order by ${order.map((by) => orderText(by, relation, alias)).join(', ')}`,
      limit !== null && `limit ${limit}`,
      offset > 0 && `offset ${offset}`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  /**
   * Each call adds its values again, so rendering one selection twice, as for a total count, gives
   * every copy its own parameters.
   */
  where(selection: Selection, relation: Relation, alias: string, link?: string): string {
    const tests = selection.conditions.map((condition) => this.condition(condition, relation, alias));
    for (const field of selection.fields) {
      if (field.kind === 'embed' && field.inner) tests.push(this.presence(field, relation, alias));
    }
    if (link) tests.unshift(link);
    return tests.length ? `where ${tests.join(' and ')}` : '';
  }

  private field(field: Field, relation: Relation, alias: string): string {
    // The columns are listed one by one because `*` would bypass `readable` and return the raw
    // values.
    if (field.kind === 'all')
      return [...relation.columns.keys()]
        .map((name) => `${readable(relation, alias, name)} as ${quoted(name)}`)
        .join(', ');
    if (field.kind === 'column') {
      columnType(relation, field.column);
      return `${readable(relation, alias, field.column)} as ${quoted(field.name)}`;
    }
    const { target, link, toOne, inner } = this.embedded(field, relation, alias);
    // Compares the embeds directly inside this one with the table around it: circles that embed
    // posts that embed circles are refused.
    if (field.selection.fields.some((nested) => nested.kind === 'embed' && nested.target === relation.name)) {
      throw badRequest(`"${relation.name}" is embedded in itself`);
    }
    const rows = this.rows(field.selection, target, tableName(target), inner, link);
    // A missing single row becomes null. `json_agg` over no rows is null as well, which `coalesce`
    // turns into an empty list.
    const whole = toOne ? 'row_to_json(found)' : "coalesce(json_agg(found), '[]')";
    return `(select ${whole} from (${rows}) as found) as ${quoted(field.name)}`;
  }

  /** An inner embed excludes rows that have nothing to embed. */
  private presence(field: Embed, relation: Relation, alias: string): string {
    // Takes an alias of its own, apart from the one in the output. Only the conditions of the
    // embed count here, not its limit or offset.
    const { target, link, inner } = this.embedded(field, relation, alias);
    return `exists (select 1 from ${tableName(target)} as ${inner} ${this.where(field.selection, target, inner, link)})`;
  }

  private embedded(field: Embed, relation: Relation, alias: string) {
    const { key, pointsOut } = this.relationship(field, relation);
    const target = this.catalogue.relations.get(field.target)!;
    const inner = this.alias();
    // The link to the outer row does not count as reading by id; only a condition on `id` within
    // the embed does.
    this.note(target, namesId(field.selection));
    // Columns are paired by position, which also covers keys of several columns. For a key from
    // `circle_id` to `id`, embedding the circle gives `t0."circle_id" = t1."id"`, and embedding
    // from the circle's side gives `t0."id" = t1."circle_id"`.
    const [here, there] = pointsOut ? [key.columns, key.targetColumns] : [key.targetColumns, key.columns];
    const link = here
      .map((name, at) => `${alias}.${quoted(name)} = ${inner}.${quoted(there[at]!)}`)
      .join(' and ');
    return { target, link, toOne: pointsOut || key.unique, inner };
  }

  private relationship({ target, hint }: Embed, relation: Relation): Relationship {
    const found: Relationship[] = [];
    for (const key of this.catalogue.foreignKeys) {
      // A hint may be the name of the key or one of its columns.
      if (hint && key.name !== hint && !key.columns.includes(hint)) continue;
      if (key.table === relation.name && key.target === target) found.push({ key, pointsOut: true });
      if (key.target === relation.name && key.table === target) found.push({ key, pointsOut: false });
    }
    if (found.length === 1) return found[0]!;
    const pair = `'${relation.name}' and '${target}'`;
    if (!found.length) {
      throw new RestError(
        400,
        'PGRST200',
        `Could not find a relationship between ${pair} in the schema cache`,
      );
    }
    // Any of these names can be sent back as the hint, since the loop above accepts key names.
    const names = found.map(({ key }) => key.name).join(', ');
    throw new RestError(
      300,
      'PGRST201',
      `More than one relationship was found for ${pair}`,
      null,
      `Try one of: ${names}`,
    );
  }

  /**
   * Negating a comparison with null gives null again, so a row whose column is null matches
   * neither the comparison nor its negation.
   */
  private condition(condition: Condition, relation: Relation, alias: string): string {
    const text = this.plainCondition(condition, relation, alias);
    return condition.negated ? `not (${text})` : text;
  }

  private plainCondition(condition: Condition, relation: Relation, alias: string): string {
    if (condition.kind === 'group') {
      const members = condition.conditions.map((member) => this.condition(member, relation, alias));
      // The parentheses keep an `or` in here from splitting the tests that `where` joins with
      // `and`.
      return `(${members.join(` ${condition.join} `)})`;
    }
    const type = columnType(relation, condition.column);
    const column = readable(relation, alias, condition.column);
    if (condition.kind === 'is') return `${column} is ${condition.state}`;
    if (condition.kind === 'in') {
      const values = condition.values.map((value) => this.compared(value, type));
      // Postgres does not accept `in ()`. An empty list matches no row, and its negation, `not
      // (false)`, matches every row.
      return values.length ? `${column} in (${values.join(', ')})` : 'false';
    }
    // A pattern such as `a%` stays text, as it need not be a valid value of the column's type.
    const isPattern = condition.operator === 'like' || condition.operator === 'ilike';
    return `${column} ${operators[condition.operator]} ${this.compared(condition.value, isPattern ? 'text' : type)}`;
  }

  private compared(text: string, type: string): string {
    if (type.startsWith('json') && parseJson(text) === undefined)
      throw badRequest(`"${text}" is not valid JSON`);
    return this.value(text, type);
  }
}

/** A column, or null where the reader may see only the rest of the row. */
function readable(relation: Relation, alias: string, name: string): string {
  // Conditions and sort orders use this expression too, not just the output. Otherwise a filter on
  // a hidden announcement would reveal whether a guess is right.
  const column = `${alias}.${quoted(name)}`;
  if (relation.name === 'circles' && name === 'announcement') {
    return `auth.for_circle_members(${alias}.id, ${alias}.visibility, ${column})`;
  }
  return relation.name === 'user_posts' && name === 'circle_id' ? `auth.readable_circle(${column})` : column;
}

/**
 * Top-level conditions are joined with `and`, so one of this kind limits the rows to a single id
 * whatever the others say. An id inside a group does not count, because an `or` could let other
 * rows in.
 */
const namesId = ({ conditions }: Selection): boolean =>
  conditions.some(
    (condition) =>
      condition.kind === 'compare' &&
      condition.operator === 'eq' &&
      !condition.negated &&
      condition.column === 'id',
  );

export const tableName = (relation: Relation) => `public.${quoted(relation.name)}`;

function orderText({ column, descending, nullsFirst }: Order, relation: Relation, alias: string): string {
  columnType(relation, column);
  // Without a wish, Postgres decides: nulls come last when ascending and first when descending.
  const nulls = nullsFirst === null ? '' : nullsFirst ? ' nulls first' : ' nulls last';
  return `${readable(relation, alias, column)} ${descending ? 'desc' : 'asc'}${nulls}`;
}
